import { Refusal, type Bank, type BankDocument, type ConfirmationType, type DocumentKind } from './area.ts';
import type { SmsConfirmation } from './confirmation.ts';
import type { Customer } from './customer.ts';

const FINAL_AFTER = 5_000;

interface Entry {
  document: BankDocument;
  kind: DocumentKind;
  /** When it was confirmed, and how often it was read since. */
  since?: Date;
  reads: number;
}

const way = (kind: DocumentKind): readonly string[] => kind.way ?? ['for_send', 'end'];

/** The customers' documents: created, confirmed, on their way, final. */
export class Documents {
  readonly #kinds = new Map<string, DocumentKind>();
  readonly #entries: Entry[] = [];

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
    this.#entries.push({ document, kind, reads: 0 });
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
    entry.reads++;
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
    try {
      entry.kind.execute?.(document, document.customer);
    } catch (error) {
      if (error instanceof Refusal) this.decline(document, error.message);
      throw error;
    }
    document.confirmed = true;
    entry.since = new Date();
    document.status = way(entry.kind)[0];
  }

  #settle(entry: Entry): BankDocument {
    const { document, kind, since, reads } = entry;
    const states = way(kind);
    if (since && states.includes(document.status)) {
      const last = states.length - 1;
      document.status = states[Date.now() - since.getTime() > FINAL_AFTER ? last : Math.min(reads, last)];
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
