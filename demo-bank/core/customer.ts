import type { Product as AppProduct } from '../../src/app/accounts/products.types.ts';
import { Refusal, type SentFile } from './area.ts';
import { standing, type Terms } from './credit.ts';
import { day } from './days.ts';
import { decimal, kopecks } from './money.ts';
import { convert } from './rates.ts';

/** What the bank knows of one customer. Amounts are whole kopecks (or cents) everywhere but in the product records. */
export class Customer {
  login: string;
  readonly person: Person;
  password: Secret;
  /** Secrets that may not be chosen again. */
  readonly oldPasswords: Secret[] = [];
  passwordExpired = false;
  /** Government charges are paid through fast payments. */
  sbpGisAccept = true;
  readonly devices: Device[] = [];
  /** Cards, accounts, deposits and credits, in the order the app shows them. Push a new one, splice a closed one. */
  readonly products: Product[];
  /** The terms of his credits, by the id of the product: their payment schedules follow from them. */
  readonly credits = new Map<string, Terms>();
  /** The history, newest first. */
  readonly operations: Operation[];
  /** Saved payments. */
  readonly templates: Template[] = [];
  /** The documents by which the state finds the customer's charges. */
  readonly payerDocuments: PayerDocument[] = [];
  #lastOperation = 0;

  constructor(start: Pick<Customer, 'login' | 'person' | 'password' | 'products' | 'operations'>) {
    this.login = start.login;
    this.person = start.person;
    this.password = start.password;
    this.products = start.products;
    this.operations = start.operations;
  }

  /** The product with that id, or a Refusal. */
  product(id: string | number): Product {
    const product = this.products.find((one) => one.id === String(id));
    if (!product) throw new Refusal('Продукт не найден');
    return product;
  }

  /** The cards and accounts that can pay, in any currency or in that one ("RUR"). */
  payers(currency?: string): Product[] {
    return this.products.filter(
      (one) =>
        one.status === 'new' &&
        (one.productType === 'card' || one.productType === 'account') &&
        (!currency || one.currency === currency),
    );
  }

  /** The template with that id, or a Refusal. */
  template(id: string | number): Template {
    const template = this.templates.find((one) => one.id === String(id));
    if (!template) throw new Refusal('Шаблон не найден');
    return template;
  }

  balance(id: string | number): number {
    return kopecks(this.product(id).balance);
  }

  /** Takes money from a product and writes the history; a Refusal when there is too little. */
  spend(id: string | number, amount: number, entry: Entry): Operation {
    const { commission = 0 } = entry;
    if (amount <= 0 || commission < 0) throw new Refusal('Неверная сумма');
    if (this.balance(id) < amount + commission) throw new Refusal('Недостаточно средств');
    const operation = this.#move(id, -amount, entry);
    if (commission) {
      this.#move(id, -commission, {
        ...entry,
        details: `Комиссия: ${entry.details}`,
        category: 'Комиссия банка',
        type: `${operation.type}_commission`,
      });
    }
    return operation;
  }

  receive(id: string | number, amount: number, entry: Entry): Operation {
    if (amount <= 0) throw new Refusal('Неверная сумма');
    const { vid, creditInformation } = this.product(id);
    if (vid === '5' && creditInformation) {
      // The minimum payment of a credit card is due until so much has come in.
      const due = kopecks(creditInformation.nextPaymentAmount) - amount;
      const next = due > 0 ? decimal(due) : undefined;
      Object.assign(creditInformation, { nextPaymentAmount: next, minimumAmount: next });
      if (!next) Object.assign(creditInformation, { nextPayDate: undefined });
    }
    return this.#move(id, amount, entry);
  }

  /** Pays off a credit, of which the balance is the debt. */
  repay(id: string | number, amount: number): void {
    const credit = this.product(id);
    const terms = this.credits.get(credit.id);
    if (!terms) throw new Refusal('Кредит не найден');
    const now = { ...terms, made: [...(terms.made ?? []), { payDate: day(0), amount }] };
    this.credits.set(credit.id, now);
    const { creditInformation, ...rest } = standing(now);
    Object.assign(credit, rest);
    Object.assign(credit.creditInformation!, creditInformation);
  }

  #move(id: string | number, amount: number, { commission: _, ...entry }: Entry): Operation {
    const product = this.product(id);
    const balance = decimal(kopecks(product.balance) + amount);
    // An additional card spends from the account of its main card.
    for (const one of this.products) if (one.number === product.number) one.balance = balance;
    const operation: Operation = {
      category: 'Переводы',
      type: entry.document?.docType ?? 'operation',
      ...entry,
      id: `now${++this.#lastOperation}`,
      date: new Date(),
      productId: product.id,
      number: product.number,
      amount,
      rubles: convert(amount, product.currency, 'RUB'),
      currency: product.currency,
    };
    this.operations.unshift(operation);
    return operation;
  }
}

/** A password or PIN as it is kept: the digest of `secret{salt}`. */
export interface Secret {
  hashAlg: 'md5' | 'sha256' | 'sha512';
  salt: string;
  hash: string;
}

/** A saved payment, with the fields of its document. */
export interface Template {
  id: string;
  name: string;
  docType: string;
  /** The higher number stands first. */
  orderNum: number;
  status: 'new' | 'planed' | 'error';
  errorMessage?: string;
  /** PNG. */
  image?: string;
  plan?: Record<string, string>;
  /** The body of the document it repeats. */
  body: object;
  attachments?: SentFile[];
}

export interface PayerDocument {
  id: string;
  identityDocType: string;
  docNumber: string;
}

/** A phone with a PIN. */
export interface Device {
  id: string;
  name: string;
  /** The name under which this phone signs in. */
  sysuser: string;
  pin: Secret;
  lastLogin: Date;
  wrong: number;
}

export interface Person {
  id: string;
  surname: string;
  firstname: string;
  patronymic: string;
  /** Eleven digits: "79161234567". */
  phone: string;
  email: string;
  inn: string;
  docName: string;
  docSer: string;
  docNum: string;
}

/** "+7 ••• ••• 10 32", always on one line. */
export const hiddenPhone = (phone: string): string =>
  ['+7', '•••', '•••', phone.slice(7, 9), phone.slice(9)].join('\u00a0');

/** As `rest/personal/product` sends it. Change `balance` through `spend`, `receive` and `repay` only. */
export interface Product extends AppProduct {
  status: string;
  /** The account that holds the money: an additional card shares the one of its main card. */
  number: string;
  balance: string;
  currencyCode: string;
  currency: string;
  info: string;
}

/** What the history tells about a movement. */
export interface Entry {
  details: string;
  /** "Переводы", "Продукты", …: a caption of the spending chart. */
  category?: string;
  subcategory?: string;
  /** Who gets or sent the money. */
  partner?: string;
  place?: string;
  /** Taken on top of the amount, and written beside it. */
  commission?: number;
  document?: { id: string; docType: string };
  /** The kind of operation: the document's type without it. */
  type?: string;
}

export interface Operation extends Omit<Entry, 'commission'> {
  id: string;
  date: Date;
  productId: string;
  /** The account that the money went through: several cards may share it. */
  number: string;
  category: string;
  type: string;
  /** Below zero when money went out. */
  amount: number;
  /** The same in rubles. */
  rubles: number;
  currency: string;
}
