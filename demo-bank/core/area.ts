/**
 * How an area of the bank is written: one file in `demo-bank/areas`, one function, entered in `areas/index.ts`.
 *
 *   export const creditPayments: Area = (bank) => {
 *     const notes = new Map<Customer, string>(); // lives as long as this bank; a reset starts anew
 *
 *     bank.get('rest/personal/product/note', ({ customer, query }) => {
 *       customer.product(query['accId']); // a Refusal when he has none with this id
 *       return { text: notes.get(customer) };
 *     });
 *
 *     bank.document('doc_pay_credit', {
 *       name: 'Погашение кредита',
 *       order: {
 *         path: 'rest/personal/document/create/doc_pay_credit',
 *         form: ({ customer }) => ({
 *           accIdProducts: grouped(customer.payers('RUR')),
 *           docSettings: bank.docSettings(agreement('Согласен с условиями')),
 *         }),
 *       },
 *       execute: ({ id, docType, body }, customer) => {
 *         const entry = { details: 'Погашение кредита', document: { id, docType } };
 *         customer.spend(body.accId, kopecks(body.exchangeAmount), entry);
 *         customer.repay(body.corrAccId, kopecks(body.exchangeAmount));
 *       },
 *     });
 *   };
 *
 * - What belongs to the bank or a customer stands inside of the function or on `Customer`, never beside them: several
 *   banks run side by side in the journeys. What customers have at the start comes from the area's own file in
 *   `demo-bank/data`, made anew for each bank.
 * - Money, the state of products and the history change in `execute` only, which runs once, when the customer has
 *   confirmed the document. It moves exactly what fee and quote have told.
 * - `makers()` makes the products that a customer opens. A credit also needs its terms in `customer.credits`.
 * - Amounts are whole kopecks (or cents): `kopecks()` reads, `decimal()` writes them. Dates count from today (`days.ts`).
 * - Lists go out through `some()`, products through `grouped()`, settings of a form through `bank.docSettings()`, links to
 *   documents through `pageOf()`.
 * - What can't be done is refused: `throw new Refusal('Почему')`.
 * - Each path and each type of document has one area. A second one is an error at the start.
 * - Find files by `import.meta.dirname`: the app's unit tests run the bank too, and there `URL` is the browser's.
 */
import type { Customer } from './customer.ts';
import type { Printed } from './pdf.ts';

export type Area = (bank: Bank) => void;

/** The record of an answer is sent as JSON, a text as plain text, nothing as an empty answer, a Response as it is. */
export type Answer = object | string | null | undefined | void;
export type Answerer = (call: Call) => Answer | Promise<Answer>;

export interface Bank {
  /**
   * Paths are relative to `/api` and without a query ("rest/personal/template/list/with_images"); ":id" names a part.
   * A path with a leading slash starts at the root of the server ("/widget/widget.min.js").
   * Below "rest/personal/" only a signed-in customer is answered; below "rest/public/" and "public/" everybody.
   */
  get(path: string, answer: Answerer): void;
  post(path: string, answer: Answerer): void;
  put(path: string, answer: Answerer): void;
  delete(path: string, answer: Answerer): void;
  /** "public/json?service=NAME", GET and POST. */
  service(name: string, answer: Answerer): void;
  /** A collection of the content service: `{CMS}/api/collections/get/NAME`. */
  collection(name: string, answer: () => { fields: object; entries: object[] }): void;

  /** What a type of document is called and does. Every type that is created needs one. */
  document(docType: string, kind: DocumentKind): void;
  /** The customer's documents, newest first; with a type only those. */
  documents(customer: Customer, docType?: string): BankDocument[];
  /**
   * Settings of a form as the app reads them. Each one given by `POST /demo/settings` comes before the form's own, and
   * also where the form has none: so it can be seen in each of its shapes. With "FORMS/PLAIN" no form has any.
   */
  docSettings(own: Readonly<Record<string, string>>): object | undefined;

  /** The customer's document with that id, or a Refusal. */
  find(id: string | number, customer: Customer): BankDocument;
  /**
   * A document that did not begin in the app, or not today: another bank asks for money, a payment of last month, a draft.
   * It moves no money, and `/demo/documents` leaves it out until the customer confirms it.
   */
  receive(id: string, docType: string, customer: Customer, body: object, state?: Received): BankDocument;
  /** Does what a document orders, for one that is confirmed somewhere else than in the app. */
  execute(id: string, customer: Customer): void;
  /** Removes an unconfirmed document. */
  remove(document: BankDocument): void;
  /** What "Повторить" and favourites fill a form with: the order, and `record` of its kind. */
  fields(document: BankDocument): object;
  /** All that is told of a document: its fields, state, days, accounts and price, and `display` of its kind. */
  record(document: BankDocument): object;
  /** The key of its display form. */
  model(document: BankDocument): string;
  /** What its print says beside its record. */
  print(document: BankDocument): readonly Printed[];
  /** The same as `find`, and one state further: for each look of the app at what becomes of a document. */
  look(id: string | number, customer: Customer): BankDocument;

  /** Asks for an SMS code outside of documents (a device PIN, a regular payment). */
  confirmation(phone: string, purpose: string): Confirmation;
  sms(phone: string, text: string, code?: string): void;
  /** A picture (PNG) of digits, and the digits. */
  captcha(): Captcha;

  /** The bank's switches, by their keys ("PAY/SELF_FREE"): server settings, also changed by `POST /demo/settings`. */
  readonly switches: Record<string, string | number | boolean>;
  /** Those that `POST /demo/settings` has changed, for answers that depend on the customer otherwise. */
  readonly given: Readonly<Bank['switches']>;
  readonly customers: readonly Customer[];
  now(): Date;
}

export interface Call {
  /** The signed-in customer. Reading it in a public answer asks the app to sign the request. */
  readonly customer: Customer;
  readonly query: Record<string, string>;
  /** The named parts of the path. */
  readonly params: Record<string, string>;
  readonly headers: Headers;
  /** The body as sent. */
  readonly text: string;
  /** The files of a multipart body; its other fields are in `body()`. */
  readonly files: readonly SentFile[];
  /** The JSON body, {} without one. Values of a request are texts unless the type says otherwise. */
  body<T = Record<string, string>>(): T;
  /**
   * Makes a document that waits for its confirmation, and gives what the app needs to confirm it. With the `id` of an
   * unconfirmed document of this customer that one takes the new body instead, and loses its files.
   */
  create(docType: string, body: object, id?: string): { id: string; docType: string; docModule: string };
}

export interface Captcha {
  readonly text: string;
  readonly picture: Uint8Array<ArrayBuffer>;
}

export interface SentFile {
  readonly field: string;
  readonly name: string;
  readonly type: string;
  readonly bytes: Uint8Array<ArrayBuffer>;
}

/**
 * How the app orders a kind of document. All these answers come from one path:
 *
 *   {}, or "?mode=products"             what the form needs
 *   the order with "?mode=commission"   {amount}: the fee
 *   the order                           the document
 *   the order with the `id` of a template: rewrites that template, and orders nothing
 *
 * Requests that ask in other ways find the form at `path`/info/products and /info/setup as well, the fee at
 * /info/commission.
 */
// Orders are typed `any`: only the area knows the shape of its own.
/* eslint-disable @typescript-eslint/no-explicit-any */
export interface OrderForm {
  path: string;
  /** `accIdProducts`, `corrAccIdProducts`, `docSettings` … */
  form(call: Call): Answer;
  /** In kopecks; free without it. */
  fee?(order: any, customer: Customer): number;
  /** Throws a Refusal when this can't be ordered. */
  check?(order: any, customer: Customer): void;
  /** An `id` names an unconfirmed document instead, and the order changes that one. */
  edits?: true;
}
/* eslint-enable @typescript-eslint/no-explicit-any */

export interface DocumentKind {
  /** As the history shows it: "Перевод между своими счетами". */
  name: string;
  /** The bank's module that the document belongs to; by default "tarnisfl". */
  module?: string;
  /** The module in which the data for its digest are asked for; "tarnisfl" without it. */
  signedIn?: string;
  /** For a type that is always confirmed the same way, whatever the bank's setting: "NONE" needs no code. */
  confirmation?: ConfirmationType;
  /**
   * Runs once, at the confirmation; not at all when "OUTCOME" is "decline". A Refusal thrown here declines the document,
   * and the customer reads its text.
   */
  execute?(document: BankDocument, customer: Customer): void;
  /** Without it the area creates the documents itself, by `create` of a call. */
  order?: OrderForm;
  /** Goes through the Faster Payments System. */
  sbp?: true;
  /**
   * The states after the confirmation: each look of the app goes one further. Without it ["for_send", "end"], for fast
   * payments ["for_send_sbp", "send_sbp", "end"].
   */
  way?: readonly string[] | ((document: BankDocument) => readonly string[] | undefined);
  /** What a form filled with this document needs beside the order itself. */
  record?(document: BankDocument): object;
  /** The key of its display form: the app chooses the rows of "Детали" by it. The document's type without it. */
  model?: string;
  /** What these rows show beside the record and what every document tells (`records.ts`). */
  display?(document: BankDocument): object;
  /** What its print says beside its accounts, its payee and its price. */
  print?(document: BankDocument): readonly Printed[];
}

/** The state of a document that did not begin in the app; by default "wait_confirm", created now. */
export type Received = Partial<Pick<BankDocument, 'status' | 'created' | 'declineInfo' | 'model' | 'attachments'>>;

export interface BankDocument {
  readonly id: string;
  readonly docType: string;
  readonly customer: Customer;
  readonly created: Date;
  /** When it was ordered anew, confirmed or declined. */
  changed: Date;
  /** "new", then the states of its way, or "decline". */
  status: string;
  /** By the customer. It has been executed unless it ends in "decline". */
  confirmed: boolean;
  /** It did not begin in the app, and the customer hasn't confirmed it there. */
  received: boolean;
  declineInfo?: string;
  /** Set for a document of before whose body is the whole display form with this key, whatever its kind tells. */
  model?: string;
  /** Files the customer sent for it. */
  attachments?: SentFile[];
  // Only the area knows the shape of its document's body.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  body: any;
}

/** How documents end: as they should, refused without any money moved, or on their way for a good while. */
export type Outcome = 'end' | 'decline' | 'wait';

export type ConfirmationType = 'NOTIFY' | 'NOTIFY_GOST' | 'NONE';

export interface Confirmation {
  /** Names what is confirmed: the `docId` of the answer, where there is no document. */
  readonly id: string;
  /** `type`, `text`, `leftAttempts`, `userPasswdHashAlg`: what the app needs to ask for the code. */
  readonly data: { type: ConfirmationType; text: string; leftAttempts: string; userPasswdHashAlg?: string };
  /** Counts the attempt. */
  check(code: string): { success: 'true' | 'false'; leftAttempts: string; message?: string; text?: string };
}

/** Throw it to refuse: the app gets `{errorCode, errorText}` with that status. */
export class Refusal extends Error {
  readonly errorCode: number | string;
  readonly status: number;
  /** Further members of the answer. */
  readonly more: object;

  constructor(errorText: string, { errorCode = 1000, status = 400, ...more }: RefusalOptions = {}) {
    super(errorText);
    this.errorCode = errorCode;
    this.status = status;
    this.more = more;
  }
}

export interface RefusalOptions {
  errorCode?: number | string;
  status?: number;
  [more: string]: unknown;
}

/** A file as an answer. */
export const file = (bytes: Uint8Array<ArrayBuffer> | string, type: string): Response =>
  new Response(bytes, { headers: { 'Content-Type': type } });
