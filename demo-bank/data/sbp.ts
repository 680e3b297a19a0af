import { pageOf } from '../core/site.ts';
import { banks } from './banks.ts';
import { bank as own } from './bank.ts';
import { accountNumber, taxNumber } from './numbers.ts';

/** The banks of the Faster Payments System; the treasury isn't one. */
export const members = banks
  .filter(({ typeCode }) => !typeCode)
  .map(({ name, bik }, index) => ({
    id: String(index + 1),
    memberId: `1000000${bik.slice(-3)}00`,
    memberNameRus: name,
    bik,
  }));
export const ownMember = members.find(({ bik }) => bik === own.bik)!;
export const memberOf = (memberId: string | number | undefined) =>
  members.find((member) => member.memberId === String(memberId));

/** By name, as a directory lists them. */
export const countries = [
  { codeE164: '374', countryName: 'Армения', mask: '00 000-000' },
  { codeE164: '375', countryName: 'Беларусь', mask: '00 000-00-00' },
  { codeE164: '7', countryName: 'Казахстан', mask: '000 000-00-00' },
  { codeE164: '996', countryName: 'Киргизия', mask: '000 000-000' },
  { codeE164: '7', countryName: 'Российская Федерация', mask: '000 000-00-00' },
  { codeE164: '992', countryName: 'Таджикистан' },
].map((country, index) => ({ id: String(301 + index), ...country }));

const firstNames = ['Анна Сергеевна', 'Борис Ильич', 'Вера Павловна', 'Глеб Андреевич', 'Дарья Олеговна'];
const surnames = ['Озерова', 'Лесной', 'Полевая', 'Горный', 'Речная'];

/** The address book of the demo browser, without "Мама": she is a client of this bank. */
const contacts: Readonly<Record<string, string>> = {
  '79165550134': 'Ковалёва Анна Викторовна',
  '79035550271': 'Мельников Игорь Дмитриевич',
  '79265550492': 'Седова Ольга Николаевна',
  '79155550567': 'Тихонов Павел Андреевич',
};

/** Behind every number there is somebody: always the same person with the same bank. */
export function holderOf(phone: string) {
  const number = Number(phone.slice(-4));
  const stranger = `${surnames[number % surnames.length]} ${firstNames[number % firstNames.length]}`;
  return { name: contacts[phone] ?? stranger, bank: members[number % members.length] };
}

export const accountAt = (bik: string, phone: string): string => accountNumber('40817', '810', phone.slice(-6), bik);

export interface Shop {
  /** "01": the payer says how much; "02": a sum for one purchase; "03": nothing but a binding. */
  kind: '01' | '02' | '03';
  brand: string;
  legalName: string;
  legalEntity: string;
  inn: string;
  amount?: string;
  purpose?: string;
  /** What the customer lets the shop take money for. */
  subscription?: string;
  /** The shop's own name for the binding. */
  subscriptionName?: string;
  /** The link that leads back to the shop. */
  redirectUrl?: string;
  /** What the payer pays on top, in per cent. */
  fee?: number;
}

const known: Readonly<Record<string, Shop>> = {
  KOFE: {
    kind: '01',
    brand: 'Кофейня «Три зерна»',
    legalName: 'ООО «Три зерна»',
    legalEntity: 'LB0000010001',
    inn: taxNumber('780411001'),
    amount: '0.00',
    redirectUrl: pageOf('Кофейня «Три зерна»'),
  },
  KNIGI: {
    kind: '02',
    brand: 'Книжная лавка «Страница»',
    legalName: 'ООО «Страница»',
    legalEntity: 'LB0000010002',
    inn: taxNumber('780411002'),
    amount: '1290.00',
    purpose: 'Заказ № 4417',
    subscription: 'Покупки в книжной лавке',
    redirectUrl: pageOf('Книжная лавка «Страница»'),
  },
  KINO: {
    kind: '03',
    brand: 'Кинотеатр «Северный свет»',
    legalName: 'ООО «Северный свет»',
    legalEntity: 'LB0000010003',
    inn: taxNumber('780411003'),
    subscription: 'Билеты и абонементы',
    redirectUrl: pageOf('Кинотеатр «Северный свет»'),
  },
  APTEKA: {
    kind: '02',
    brand: 'Аптека «Подорожник»',
    legalName: 'ООО «Подорожник»',
    legalEntity: 'LB0000010004',
    inn: taxNumber('780411004'),
    amount: '640.00',
    // Longer than a customer may write it.
    purpose:
      'Чек № 118: пластырь бактерицидный 20 шт., бинт эластичный 1,5 м, термометр электронный, витамин C 500 мг 30 таб., крем для рук 75 мл, маски 10 шт.',
    fee: 1.5,
  },
  SPORT: {
    kind: '02',
    brand: 'Спортзал «Гиря»',
    legalName: 'ИП Гирин Олег Павлович',
    legalEntity: 'LB0000010005',
    inn: taxNumber('780411005'),
    amount: '2400.00',
    purpose: 'Абонемент на месяц',
    subscription: 'Занятия в спортзале',
    subscriptionName: 'Абонемент «Утренний»',
  },
};

/** Thirty small shops around the corner. */
const corners = ['Пекарня', 'Цветы', 'Чайная', 'Сыроварня', 'Прачечная'].flatMap((trade) =>
  ['на Лесной', 'у моста', 'на Садовой', 'в Заречье', 'на площади', 'у вокзала'].map((place) => `${trade} ${place}`),
);
const cornerShops = Object.fromEntries(
  corners.map((brand, index): [string, Shop] => [
    `CORNER-${index + 1}`,
    {
      kind: '03',
      brand,
      legalName: `ИП «${brand}»`,
      legalEntity: `LB00000200${String(index + 1).padStart(2, '0')}`,
      inn: taxNumber(String(780_412_001 + index)),
      subscription: 'Покупки',
    },
  ]),
);

/** Shops by the code that stands at the end of their links. */
export const shops: Readonly<Record<string, Shop>> = { ...known, ...cornerShops };

/** What the bank tells of a shop whose code was scanned. */
export const scannedShop = (code: string) => {
  const { kind, amount, purpose, brand, legalName, legalEntity, subscription, inn } = shops[code];
  const { subscriptionName, redirectUrl } = shops[code];
  return {
    sbpQrcId: code,
    sbpQrcTypeCode: kind,
    amount,
    description: purpose,
    corrBrandname: brand,
    corrFullname: legalName,
    corrBankId: members[2].memberId,
    corrBankName: members[2].memberNameRus,
    sbpLegalEntity: legalEntity,
    sbpBrandName: brand,
    sbpLegalName: legalName,
    sbpSubscriptionId: `S-${code}`,
    sbpSubscriptionName: subscriptionName,
    subscriptionPurpose: subscription,
    sbpRedirectUrl: redirectUrl,
    // The code that hangs at a till doesn't tell who sells.
    ...(kind !== '01' && {
      merchantCountryCode: 'RU',
      merchantCity: 'Заречье',
      merchantInn: inn,
      merchantUrl: 'https://shop.example',
    }),
  };
};

/** How each customer stands in the system at the start, by login. */
export const beginnings: Readonly<
  Record<string, { joined: boolean; bindings: readonly { shop: string; maxAmount?: string }[] }>
> = {
  demo: { joined: true, bindings: [{ shop: 'KINO', maxAmount: '3000.00' }] },
  second: { joined: false, bindings: Object.keys(cornerShops).map((shop) => ({ shop })) },
};
