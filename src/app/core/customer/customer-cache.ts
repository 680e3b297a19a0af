import { inject } from '@angular/core';
import { CustomerSession } from './customer-session';

/** One load of a value. */
interface Entry<T> {
  readonly asked: Promise<T>;
  /** What it delivered, until then the value from before it. */
  held?: { readonly value: T };
  /** Whoever asks next starts another load. */
  isOld?: boolean;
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

    const asked = this.#session.own(load()).then(
      (value) => {
        entry.held = { value };
        return value;
      },
      (error: unknown) => {
        entry.isOld = true;
        throw error;
      },
    );
    const entry: Entry<T> = { asked, held: known?.held };
    this.#entries.set(key, entry);
    return asked;
  }

  /** The value that came last, also while it is loaded anew and after that has failed. */
  peek(key: string): T | undefined {
    return this.#entries.get(key)?.held?.value;
  }

  set(key: string, value: T): void {
    this.#entries.set(key, { asked: Promise.resolve(value), held: { value } });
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
