import {
  Refusal,
  type Bank,
  type BankDocument,
  type ConfirmationType,
  type DocumentKind,
  type Outcome,
} from './area.ts';
import type { SmsConfirmation } from './confirmation.ts';
import type { Customer } from './customer.ts';

/** Milliseconds after which a document is final without being read, and those that one takes with the outcome "wait". */
const FINAL_AFTER = 5_000;
const LONG_WAY = 25_000;

interface Entry {
  document: BankDocument;
  kind: DocumentKind;
  /** Since its confirmation. */
  way?: { states: readonly string[]; since: Date; reads: number; long: boolean };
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
    this.#kinds.set(docType, kind);
  }

  create(id: string, docType: string, customer: Customer, body: object, earlier?: string): BankDocument {
    const kind = this.#kinds.get(docType);
    if (!kind) throw new Error(`No area tells what a "${docType}" is: bank.document(…) is missing`);
    if (earlier) {
      const { document } = this.#find(earlier, customer);
      if (document.confirmed || document.docType !== docType) throw new Refusal('Документ уже нельзя изменить');
      document.body = body;
      return document;
    }
    const document = { id, docType, customer, created: new Date(), status: 'new', confirmed: false, body };
    this.#entries.push({ document, kind });
    return document;
  }

  /** Oldest first. */
  all(): BankDocument[] {
    return this.#entries.map((entry) => this.#settle(entry));
  }

  find(id: string, customer: Customer): BankDocument {
    return this.#find(id, customer).document;
  }

  decline(document: BankDocument, why: string): void {
    document.status = 'decline';
    document.declineInfo = why;
  }

  /** As the app reads it; one state further each time. */
  record(id: string, customer: Customer): object {
    const entry = this.#find(id, customer);
    const { document, kind } = entry;
    this.#settle(entry);
    if (entry.way) entry.way.reads++;
    const { docType, status, declineInfo } = document;
    const docModule = kind.module ?? 'tarnisfl';
    const docDate = document.created.toLocaleDateString('ru');
    return {
      docDate,
      ...document.body,
      ...kind.record?.(document),
      id: document.id,
      docType,
      docModule,
      docName: kind.name,
      status,
      declineInfo,
    };
  }

  kind({ docType }: BankDocument): DocumentKind {
    return this.#kinds.get(docType)!;
  }

  /** Does what the customer ordered, once. */
  execute(document: BankDocument): void {
    if (document.confirmed) return;
    if (document.status === 'decline') throw new Refusal(document.declineInfo ?? 'Документ отклонён');
    const entry = this.#find(document.id, document.customer);
    const outcome = this.#outcome(entry.kind);
    try {
      if (outcome !== 'decline') entry.kind.execute?.(document, document.customer);
    } catch (error) {
      if (error instanceof Refusal) this.decline(document, error.message);
      throw error;
    }
    document.confirmed = true;
    entry.way = { states: wayOf(document, entry.kind, outcome), since: new Date(), reads: 0, long: outcome === 'wait' };
    document.status = entry.way.states[0];
  }

  #settle({ document, kind, way }: Entry): BankDocument {
    if (!way?.states.includes(document.status)) return document;
    const { states, since, reads, long } = way;
    const [age, last] = [Date.now() - since.getTime(), states.length - 1];
    const final = long ? age > LONG_WAY : reads >= last || age > FINAL_AFTER;
    document.status = states[final ? last : Math.min(reads, last - 1)];
    if (document.status === 'decline') {
      document.declineInfo ??= kind.sbp ? 'Банк получателя отказал в операции' : 'Банк отказал в операции';
    }
    return document;
  }

  #find(id: string, customer: Customer): Entry {
    const entry = this.#entries.find(({ document }) => document.id === String(id) && document.customer === customer);
    if (!entry) throw new Refusal('Документ не найден', { status: 404 });
    return entry;
  }
}

/** What the digest of a confirmation covers, beside the code. */
export const signedText = ({ id, docType, body }: BankDocument): string =>
  [docType, id, JSON.stringify(body)].join('\n');

interface Desk {
  documents: Documents;
  ask(phone: string, purpose: string, texts: () => string[], type?: ConfirmationType): SmsConfirmation;
}

/** What the customer confirms, and what he types for it: the answers behind every confirmation of the app. */
export function confirmations(bank: Bank, { documents, ask }: Desk): void {
  const running = new Map<string, SmsConfirmation>();
  const find = (ids: string, customer: Customer) => {
    const list = ids.split(';').sort((one, other) => Number(one) - Number(other));
    return { key: list.join(';'), list: list.map((id) => documents.find(id, customer)) };
  };

  bank.get('rest/personal/:type/confirmation/request', ({ customer, query }) => {
    const { key, list } = find(query['docIds'] ?? query['doc_id'], customer);
    const waiting = list.filter(({ confirmed }) => !confirmed);
    if (!waiting.length) return { type: 'NONE' };
    for (const { status, declineInfo } of waiting) if (status === 'decline') throw new Refusal(declineInfo!);

    const earlier = running.get(key);
    if (earlier && !query['restart']) {
      earlier.send();
      return earlier.data;
    }
    const { name, confirmation: type } = documents.kind(list[0]);
    const purpose = list.length > 1 ? `документы (${list.length})` : name;
    const confirmation = ask(customer.person.phone, purpose, () => list.map(signedText), type);
    if (confirmation.data.type === 'NONE') waiting.forEach((document) => documents.execute(document));
    else running.set(key, confirmation);
    return confirmation.data;
  });

  bank.put('rest/personal/document/confirmation/check/v2', ({ customer, body }) => {
    const { docId, docIds, result } = body<{ docId?: string | number; docIds?: string[]; result: string }>();
    const { key, list } = find([docIds ?? docId].flat().join(';'), customer);
    const confirmation = running.get(key);
    if (!confirmation) throw new Refusal('Подтверждение не начато');
    const waiting = list.filter(({ confirmed }) => !confirmed);
    // The answer to the first check may have been lost on its way.
    if (!waiting.length) return { success: 'true', leftAttempts: confirmation.data.leftAttempts };

    const answer = confirmation.check(result);
    if (answer.success === 'true') {
      try {
        waiting.forEach((document) => documents.execute(document));
      } catch (error) {
        if (!(error instanceof Refusal)) throw error;
        return { ...answer, success: 'false', message: `3032: ${error.message}` };
      }
    } else if (answer.leftAttempts === '0') {
      for (const document of waiting) documents.decline(document, 'Попытки подтверждения закончились');
    }
    return answer;
  });
}
