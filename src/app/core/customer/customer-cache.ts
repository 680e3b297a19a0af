import { inject } from '@angular/core';
import { CustomerSession } from './customer-session';

interface Entry<T> {
  /** Absent while the first load is under way. */
  held?: { readonly value: T };
  loading?: Promise<T>;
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

  /** The held value, or the one `load` delivers. With `refresh` it is loaded anew; the latest load wins. */
  get(key: string, load: () => Promise<T>, refresh = false): Promise<T> {
    const entry = this.#entries.get(key) ?? {};
    if (!refresh && entry.held) return Promise.resolve(entry.held.value);
    if (!refresh && entry.loading) return entry.loading;

    const loading = this.#session.own(load()).then(
      (value) => {
        if (entry.loading === loading) this.#settle(key, entry, { value });
        return value;
      },
      (error: unknown) => {
        if (entry.loading === loading) this.#settle(key, entry, entry.held);
        throw error;
      },
    );
    entry.loading = loading;
    this.#entries.set(key, entry);
    return loading;
  }

  peek(key: string): T | undefined {
    return this.#entries.get(key)?.held?.value;
  }

  set(key: string, value: T): void {
    this.#entries.set(key, { held: { value } });
  }

  /** Forgets one key, or all of them. */
  drop(key?: string): void {
    if (key === undefined) this.#entries.clear();
    else this.#entries.delete(key);
  }

  #settle(key: string, entry: Entry<T>, held: Entry<T>['held']): void {
    entry.loading = undefined;
    entry.held = held;
    if (!held && this.#entries.get(key) === entry) this.#entries.delete(key);
  }
}
