import { bank } from './bank.ts';
import { accountNumber } from './numbers.ts';

export interface BankRecord {
  bik: string;
  name: string;
  corrAccount: string;
  place: string;
  /** 51 and 52 are bodies of the treasury, where a payment names one of their accounts. */
  typeCode?: string;
  accounts?: { id: string; number: string } | { id: string; number: string }[];
}

/** A number is "04", then that of a territory. None has 00 or 48, so these are no real bank's. */
const known: readonly [bik: string, name: string, place: string][] = [
  [bank.bik, bank.name, bank.place],
  ['040000417', 'ООО «Банк Онежских ремёсел»', 'г. Заречье'],
  ['040000523', 'АО «Северный Причал Банк»', 'г. Верхнеозёрск'],
  ['040000631', 'ПАО «Банк Полярный Круг»', 'г. Белоснежск'],
  ['040000702', 'АО КБ «Медный Ключ»', 'г. Медногорье'],
  ['040000715', 'ООО КБ «Ладья»', 'г. Заречье'],
  ['040000728', 'АО «Банк Семи Ветров»', 'г. Степной'],
  ['040000734', 'ПАО «Банк Берёзовая Миля»', 'г. Верхнеозёрск'],
  ['040000746', 'АО «Липовый Мост»', 'г. Липецкое'],
  ['040000759', 'ООО «Расчётный дом «Колос»', 'г. Степной'],
  ['040000761', 'АО «Банк Тихая Гавань»', 'г. Приморье'],
  ['040000773', 'ПАО «Промысел Банк»', 'г. Медногорье'],
  ['040000785', 'АО «Банк Каменный Брод»', 'г. Каменный Брод'],
  ['040000792', 'ООО КБ «Яблоневый Сад»', 'г. Садовый'],
  ['044800804', 'АО «Зимний Кредит»', 'г. Белоснежск'],
  ['044800816', 'ПАО «Банк Золотая Нива»', 'г. Степной'],
  ['040000821', 'АО «Банк Старой Крепости»', 'г. Крепостной'],
  ['040000838', 'ООО КБ «Речной Вокзал»', 'г. Приморье'],
];

const treasury = (number: string, last: string) => ({
  id: `9${last}`,
  number: accountNumber('03100', '643', last, number),
});

const treasuries: readonly BankRecord[] = [
  {
    bik: '010000411',
    name: 'Отделение Заречье, УФК по Заречью',
    corrAccount: accountNumber('40102', '810', '411', '010000411'),
    place: 'г. Заречье',
    typeCode: '51',
    accounts: treasury('010000411', '4110'),
  },
  {
    bik: '010000528',
    name: 'Отделение Верхнеозёрск, УФК по Верхнеозёрску',
    corrAccount: accountNumber('40102', '810', '528', '010000528'),
    place: 'г. Верхнеозёрск',
    typeCode: '52',
    accounts: [treasury('010000528', '5281'), treasury('010000528', '5282')],
  },
];

/** The directory of banks. */
export const banks: readonly BankRecord[] = [
  ...known.map(([bik, name, place]) => ({
    bik,
    name,
    corrAccount: accountNumber('30101', '810', bik.slice(-3), bik),
    place,
  })),
  ...treasuries,
];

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
