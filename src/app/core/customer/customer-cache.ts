import { inject } from '@angular/core';
import { CustomerSession } from './customer-session';

interface Entry<T> {
  /** The load that was started last, and its number. */
  asked: Promise<T>;
  number: number;
  /** The newest value that has come, and the number of its load. */
  held?: { readonly value: T; readonly number: number };
  /** Whoever asks next starts another load. */
  isOld: boolean;
}

/**
 * What the bank told about the signed-in customer, by key. Asked once and shared while loading; failures are not kept;
 * everything goes when the customer signs out, also what was still on its way.
 */
export class CustomerCache<T> {
  readonly #session = inject(CustomerSession);
  readonly #entries = new Map<string, Entry<T>>();

  constructor() {
    this.#session.ended$.subscribe(() => this.#entries.clear());
  }

  /** The value that was loaded last or is on its way, or the one `load` delivers: with `refresh` always that. */
  get(key: string, load: () => Promise<T>, refresh = false): Promise<T> {
    const known = this.#entries.get(key);
    if (known && !known.isOld && !refresh) return known.asked;

    const number = (known?.number ?? 0) + 1;
    const asked = this.#session.own(load()).then(
      (value) => {
        if (number > (entry.held?.number ?? 0)) entry.held = { value, number };
        return value;
      },
      (error: unknown) => {
        if (number === entry.number) entry.isOld = true;
        throw error;
      },
    );
    // All loads share the entry: what comes while a newer load is on its way counts until that has come.
    const entry: Entry<T> = Object.assign(known ?? {}, { asked, number, isOld: false });
    this.#entries.set(key, entry);
    return asked;
  }

  /** The newest value that has come, also while it is loaded anew and after that has failed. */
  peek(key: string): T | undefined {
    return this.#entries.get(key)?.held?.value;
  }

  set(key: string, value: T): void {
    this.#entries.set(key, { asked: Promise.resolve(value), number: 0, held: { value, number: 0 }, isOld: false });
  }

  /** Whoever asks from now on gets newer values. `peek` still tells these. */
  outdate(): void {
    for (const entry of this.#entries.values()) entry.isOld = true;
  }

  /** Forgets one key, or all of them. */
  drop(key?: string): void {
    if (key === undefined) this.#entries.clear();
    else this.#entries.delete(key);
  }
}

/**
 * For credentials, and for sums and terms by which the customer pays or signs: never older than his last sign-in by PIN.
 */
export class FreshCache<T> extends CustomerCache<T> {
  constructor() {
    super();
    inject(CustomerSession).resumed$.subscribe(() => this.drop());
  }
}
