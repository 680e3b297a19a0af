/** What the bank knows of one customer. Amounts are whole kopecks (or cents) everywhere. */
export interface Customer {
  readonly login: string;
  readonly person: Person;
  /** Cards, accounts, deposits and credits, in the order the app shows them. Push a new one, splice a closed one. */
  readonly products: Product[];
  /** The history, newest first. */
  readonly operations: Operation[];

  /** The product with that id, or a Refusal. */
  product(id: string | number): Product;
  balance(id: string | number): number;
  /** Takes money from a product and writes the history; a Refusal when there is too little. */
  spend(id: string | number, amount: number, entry: Entry): Operation;
  receive(id: string | number, amount: number, entry: Entry): Operation;
}

export interface Person {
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

/** As `rest/personal/product` sends it; `balance` follows the ledger by itself. */
export interface Product {
  id: string;
  productType: 'card' | 'account' | 'deposit' | 'credit';
  status: string;
  /** The account that holds the money: an additional card shares the one of its main card. */
  number: string;
  readonly balance: string;
  currencyCode: string;
  currency: string;
  info: string;
  alias?: string;
  // Every kind of product has its own further fields.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  [field: string]: any;
}

/** What the history tells about a movement. */
export interface Entry {
  details: string;
  /** "Переводы", "Продукты", …: a caption of the spending chart. */
  category?: string;
  /** Who gets or sent the money. */
  partner?: string;
  /** Taken on top of the amount, shown with it. */
  commission?: number;
  document?: { id: string; docType: string };
}

export interface Operation extends Entry {
  id: string;
  date: Date;
  productId: string;
  /** Below zero when money went out. */
  amount: number;
  currency: string;
}
