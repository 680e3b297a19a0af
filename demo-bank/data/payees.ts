import { bank } from './bank.ts';
import { accountNumber, cardNumber, taxNumber } from './numbers.ts';

/** Other clients of the bank, whom the app finds by phone, account or card. */
export interface Payee {
  kind: 'fl' | 'ip' | 'ul';
  name: string;
  inn: string;
  kpp?: string;
  account: string;
  card?: string;
  /** Eleven digits. */
  phone?: string;
}

const person = (name: string, inn: string, last: string, phone: string): Payee => ({
  kind: 'fl',
  name,
  inn: taxNumber(inn),
  account: accountNumber('40817', '810', last, bank.bik),
  card: cardNumber('220012', last.slice(-4)),
  phone,
});

const firm = (name: string, inn: string, last: string): Payee => ({
  kind: inn.length === 9 ? 'ul' : 'ip',
  name,
  inn: taxNumber(inn),
  kpp: inn.length === 9 ? `${inn.slice(0, 4)}01001` : undefined,
  account: accountNumber(inn.length === 9 ? '40702' : '40802', '810', last, bank.bik),
});

export const payees: readonly Payee[] = [
  person('Константинопольский Вячеслав Ростиславович', '7804480091', '480091', '70124480091'),
  // "Мама" in the address book of the demo browser.
  person('Морозова Галина Сергеевна', '7806120690', '120690', '79055550318'),
  person('Сантехников Валерий Петрович', '7811307720', '307720', '70124307720'),
  person('Белозёрская Анна Ильинична', '7802554018', '554018', '70125554018'),
  firm('ТСЖ «Лесная, 14»', '780411714', '711714'),
  firm('ООО «Верхнеозёрское бюро»', '780233851', '233851'),
  firm('ИП Верхнеозёрская Надежда Сергеевна', '7804911208', '911208'),
];
