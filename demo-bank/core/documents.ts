import { Refusal, type BankDocument, type DocumentKind, type Outcome, type Received } from './area.ts';
import type { Customer } from './customer.ts';
import { money, state } from './records.ts';

/** Until a document is final even if nobody reads it: normally, and with the outcome "wait". */
const FINAL_AFTER_MS = 5_000;
const LONG_WAY_MS = 25_000;

const unconfirmed = ['new', 'draft', 'wait_confirm'];

interface Entry {
  readonly document: BankDocument;
  /** The states that the document goes through after its confirmation. */
  way?: { states: readonly string[]; since: number; reads: number; long: boolean };
  /** What it told when it was confirmed: afterwards its products may be gone. */
  told?: object;
}

/** A document as it begins. An order with the mark `draft` is only kept. */
export function fresh(id: string, docType: string, customer: Customer, body: { draft?: unknown }): BankDocument {
  const now = new Date();
  const status = body.draft ? 'draft' : 'new';
  return { id, docType, customer, body, created: now, changed: now, status, confirmed: false, received: false };
}

/** The states up to the given outcome. */
function wayOf(document: BankDocument, { sbp, way }: DocumentKind, outcome: Outcome): readonly string[] {
  const own = typeof way === 'function' ? way(document) : way;
  const usual = own ?? (sbp ? ['for_send_sbp', 'send_sbp', 'end'] : ['for_send', 'end']);
  if (outcome === 'end') return usual;
  const before = usual.length > 1 ? usual.slice(0, -1) : ['send'];
  return [...before, outcome === 'decline' ? 'decline' : usual.at(-1)!];
}

/** The customers' documents: created, confirmed, on their way, final. */
export class Documents {
  readonly #kinds = new Map<string, DocumentKind>();
  readonly #entries: Entry[] = [];
  readonly #outcome: (kind: DocumentKind) => Outcome;

  constructor(outcome: (kind: DocumentKind) => Outcome) {
    this.#outcome = outcome;
  }

  define(docType: string, kind: DocumentKind): void {
    if (this.#kinds.has(docType)) throw new Error(`Two areas tell what a "${docType}" is`);
    this.#kinds.set(docType, kind);
  }

  create(id: string, docType: string, customer: Customer, body: object, earlier?: string): BankDocument {
    if (!this.#kinds.has(docType)) throw new Error(`No area tells what a "${docType}" is: bank.document(…) is missing`);
    if (earlier) {
      const document = this.find(earlier, customer);
      if (document.confirmed || document.status === 'decline' || document.docType !== docType) {
        throw new Refusal('Документ уже нельзя изменить');
      }
      return Object.assign(document, { body, changed: new Date(), attachments: undefined });
    }
    return this.#add(fresh(id, docType, customer, body));
  }

  receive(
    id: string,
    docType: string,
    customer: Customer,
    body: object,
    { status = 'wait_confirm', created = new Date(), ...more }: Received,
  ): BankDocument {
    const confirmed = !unconfirmed.includes(status);
    return this.#add({
      ...fresh(id, docType, customer, body),
      ...more,
      created,
      changed: created,
      status,
      confirmed,
      received: true,
    });
  }

  /** Oldest first. */
  all(): BankDocument[] {
    return this.#entries.map((entry) => this.#settle(entry));
  }

  find(id: string | number, customer: Customer): BankDocument {
    return this.#settle(this.#find(id, customer));
  }

  remove(document: BankDocument): void {
    if (document.confirmed) throw new Refusal('Документ уже нельзя удалить');
    this.#entries.splice(this.#entries.indexOf(this.#find(document.id, document.customer)), 1);
  }

  decline(document: BankDocument, why: string): void {
    Object.assign(document, { status: 'decline', declineInfo: why, changed: new Date() });
  }

  /** One state further, as each look of the app takes it. */
  look(id: string | number, customer: Customer): BankDocument {
    const entry = this.#find(id, customer);
    const document = this.#settle(entry);
    if (entry.way) entry.way.reads++;
    return document;
  }

  fields(document: BankDocument): object {
    return { ...document.body, ...this.kind(document).record?.(document) };
  }

  record(document: BankDocument): object {
    const kind = this.kind(document);
    const { told } = this.#find(document.id, document.customer);
    let now = {};
    try {
      now = { ...money(document, kind), ...this.fields(document), ...kind.display?.(document) };
    } catch (error) {
      if (!told || !(error instanceof Refusal)) throw error;
    }
    return { ...told, ...now, ...state(document, kind) };
  }

  model(document: BankDocument): string {
    return document.model ?? this.kind(document).model ?? document.docType;
  }

  /** Documents of before may be of a kind that no area tells, or bring their whole display form along. */
  kind({ docType, model }: BankDocument): DocumentKind {
    const kind = this.#kinds.get(docType) ?? { name: 'Документ' };
    return model ? { ...kind, order: undefined, record: undefined, display: undefined } : kind;
  }

  /** Does what the customer ordered, once. */
  execute(document: BankDocument): void {
    if (document.confirmed) return;
    if (document.status === 'decline') throw new Refusal(document.declineInfo ?? 'Документ отклонён');
    const entry = this.#find(document.id, document.customer);
    const kind = this.kind(document);
    const outcome = this.#outcome(kind);
    try {
      entry.told = this.record(document);
      if (outcome !== 'decline') kind.execute?.(document, document.customer);
    } catch (error) {
      if (error instanceof Refusal) this.decline(document, error.message);
      throw error;
    }
    const now = new Date();
    entry.way = { states: wayOf(document, kind, outcome), since: now.getTime(), reads: 0, long: outcome === 'wait' };
    Object.assign(document, { confirmed: true, received: false, changed: now, status: entry.way.states[0] });
  }

  #add(document: BankDocument): BankDocument {
    this.#entries.push({ document });
    return document;
  }

  #settle({ document, way }: Entry): BankDocument {
    if (!way?.states.includes(document.status)) return document;
    const { states, since, reads, long } = way;
    const [age, last] = [Date.now() - since, states.length - 1];
    const final = long ? age > LONG_WAY_MS : reads >= last || age > FINAL_AFTER_MS;
    document.status = states[final ? last : Math.min(reads, last - 1)];
    if (document.status === 'decline') {
      document.declineInfo ??= this.kind(document).sbp
        ? 'Банк получателя отказал в операции'
        : 'Банк отказал в операции';
    }
    return document;
  }

  #find(id: string | number, customer: Customer): Entry {
    const entry = this.#entries.find(({ document }) => document.id === String(id) && document.customer === customer);
    if (!entry) throw new Refusal('Документ не найден', { status: 404 });
    return entry;
  }
}
