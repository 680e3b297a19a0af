import { bank } from './bank.ts';
import { accountNumber } from './numbers.ts';

export interface BankRecord {
  bik: string;
  name: string;
  corrAccount: string;
  place: string;
}

const known: readonly [bik: string, name: string, place: string][] = [
  [bank.bik, bank.name, bank.place],
  ['040000417', 'ООО «Банк Онежских ремёсел»', 'г. Заречье'],
  ['040000523', 'АО «Северный Причал Банк»', 'г. Верхнеозёрск'],
  ['040000631', 'ПАО «Банк Полярный Круг»', 'г. Белоснежск'],
  ['040000702', 'АО КБ «Медный Ключ»', 'г. Медногорье'],
  ['040000715', 'ООО КБ «Ладья»', 'г. Заречье'],
  ['040000728', 'АО «Банк Семи Ветров»', 'г. Степной'],
  ['040000734', 'ПАО «Первый Дорожный Банк»', 'г. Верхнеозёрск'],
  ['040000746', 'АО «Липовый Мост»', 'г. Липецкое'],
  ['040000759', 'ООО «Расчётный дом «Колос»', 'г. Степной'],
  ['040000761', 'АО «Банк Тихая Гавань»', 'г. Приморье'],
  ['040000773', 'ПАО «Промысел Банк»', 'г. Медногорье'],
  ['040000785', 'АО «Банк Каменный Брод»', 'г. Каменный Брод'],
  ['040000792', 'ООО КБ «Яблоневый Сад»', 'г. Садовый'],
  ['040000804', 'АО «Зимний Кредит»', 'г. Белоснежск'],
  ['040000816', 'ПАО «Банк Золотая Нива»', 'г. Степной'],
  ['040000821', 'АО «Банк Старой Крепости»', 'г. Крепостной'],
  ['040000838', 'ООО КБ «Речной Вокзал»', 'г. Приморье'],
];

/** The directory of banks. */
export const banks: readonly BankRecord[] = known.map(([bik, name, place]) => ({
  bik,
  name,
  corrAccount: accountNumber('30101', '810', bik.slice(-3), bik),
  place,
}));

export const foreignBanks = [
  {
    swift: 'NHBKXX22',
    name: 'NORTH HARBOUR BANK',
    countryCode: 'XX',
    place: 'RIVERTON',
    address: '12 Harbour Street',
    zipCode: '10120',
  },
  {
    swift: 'LKSDXX2L',
    name: 'LAKESIDE SAVINGS',
    countryCode: 'XX',
    place: 'LAKEFIELD',
    address: '4 Mill Lane',
    zipCode: '22014',
  },
  {
    swift: 'OLBRXXBB',
    name: 'OLD BRIDGE BANK',
    countryCode: 'XX',
    place: 'STONEBRIDGE',
    address: '80 Market Square',
    zipCode: '30480',
  },
];
