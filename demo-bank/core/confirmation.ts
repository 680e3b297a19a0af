import { randomInt } from 'node:crypto';
import { Refusal, type Bank, type BankDocument, type Confirmation, type ConfirmationType } from './area.ts';
import { hiddenPhone, type Customer } from './customer.ts';
import type { Documents } from './documents.ts';

export interface ConfirmationOptions {
  id: string;
  type: ConfirmationType;
  phone: string;
  attempts: number;
  /** A fixed code; if empty, a random one is sent. */
  code: string;
  send: (code: string) => void;
  /** The digest that proves the code of a "NOTIFY_GOST". */
  digest: (code: string) => string;
}

/** One SMS code and its attempts. */
export class SmsConfirmation implements Confirmation {
  readonly id: string;
  readonly #options: ConfirmationOptions;
  readonly #code: string;
  #left: number;

  constructor(options: ConfirmationOptions) {
    this.id = options.id;
    this.#options = options;
    this.#code = options.code || String(randomInt(100_000, 1_000_000));
    this.#left = options.attempts;
    this.send();
  }

  get data(): Confirmation['data'] {
    const { type, phone } = this.#options;
    return {
      type,
      text: `Введите код, отправленный на номер ${hiddenPhone(phone)}.`,
      leftAttempts: String(this.#left),
      ...(type === 'NOTIFY_GOST' && { userPasswdHashAlg: 'GOST3411-2012-256' }),
    };
  }

  /** Sends the code (again). */
  send(): void {
    if (this.#options.type !== 'NONE') this.#options.send(this.#code);
  }

  check(result: string): ReturnType<Confirmation['check']> {
    const { type, digest } = this.#options;
    if (this.#left > 0) {
      this.#left--;
      const right = type === 'NOTIFY_GOST' ? digest(this.#code) : this.#code;
      if (type === 'NONE' || result === right) return { success: 'true', leftAttempts: String(this.#left) };
    }
    const message = this.#left ? 'Неверный код' : 'Попытки закончились';
    return { ...this.data, success: 'false', message, text: `${message}. ${this.data.text}` };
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
  const isOver = (list: readonly BankDocument[]) =>
    list.some(({ confirmed }) => confirmed) && list.every(({ confirmed, status }) => confirmed || status === 'decline');
  /** What fails is declined by itself. Only when nothing is left that could be done, the whole confirmation fails. */
  const execute = (waiting: readonly BankDocument[]) => {
    const failed: Refusal[] = [];
    for (const document of waiting) {
      try {
        documents.execute(document);
      } catch (error) {
        if (!(error instanceof Refusal)) throw error;
        failed.push(error);
      }
    }
    if (failed.length === waiting.length) throw failed[0];
  };

  bank.get('rest/personal/:type/confirmation/request', ({ customer, query }) => {
    const { key, list } = find(query['docIds'] ?? query['doc_id'], customer);
    if (isOver(list)) return { type: 'NONE' };
    const waiting = list.filter(({ confirmed, status }) => !confirmed && status !== 'decline');
    if (!waiting.length) throw new Refusal(list[0].declineInfo!);

    const earlier = running.get(key);
    if (earlier && !query['restart']) {
      earlier.send();
      return earlier.data;
    }
    const { name, confirmation: type } = documents.kind(list[0]);
    const purpose = list.length > 1 ? `документы (${list.length})` : name;
    const confirmation = ask(customer.person.phone, purpose, () => list.map(signedText), type);
    if (confirmation.data.type !== 'NONE') running.set(key, confirmation);
    else execute(waiting);
    return confirmation.data;
  });

  bank.put('rest/personal/document/confirmation/check/v2', ({ customer, body }) => {
    const { docId, docIds, result } = body<{ docId?: string | number; docIds?: string[]; result: string }>();
    const { key, list } = find([docIds ?? docId].flat().join(';'), customer);
    const confirmation = running.get(key);
    if (!confirmation) throw new Refusal('Подтверждение не начато');
    // The answer to the first check may have been lost on its way.
    if (isOver(list)) return { success: 'true', leftAttempts: confirmation.data.leftAttempts };

    const answer = confirmation.check(result);
    if (answer.success === 'true') {
      try {
        execute(list.filter(({ confirmed }) => !confirmed));
      } catch (error) {
        if (!(error instanceof Refusal)) throw error;
        return { ...answer, success: 'false', message: `3032: ${error.message}` };
      }
    } else if (answer.leftAttempts === '0') {
      for (const document of list) documents.decline(document, 'Попытки подтверждения закончились');
    }
    return answer;
  });
}
