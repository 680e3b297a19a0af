import { Silence, refuse } from './refusal.ts';
import type { System } from './scripts.ts';

/** Trouble with the next calls of the store. */
export interface StoreFault {
  call: 'write' | 'read' | 'remove';
  /** What the app keeps there ("unansweredOrders"); without it any. */
  key?: string;
  /** How many calls it hits: 1 without it. */
  times?: number;
  /** No answer comes in place of a refusal, and every plug-in that is called later waits, too, until the app is restarted. */
  silent?: true;
}

export interface Item {
  prefixedKey: string;
  data: string;
  access: number;
}

/** What lies under the phone's keystore, kept as @aparajita/capacitor-secure-storage does. */
export class SecureStore {
  readonly #system: System;
  /** Null: there is a key without a value. */
  readonly #items = new Map<string, string | null>();
  /** They wait for their calls. */
  readonly #faults: StoreFault[] = [];

  constructor(system: System) {
    this.#system = system;
  }

  fault(fault: StoreFault): void {
    this.#faults.push({ times: 1, ...fault });
  }

  keys(): string[] {
    return [...this.#items.keys()];
  }

  clear(): void {
    this.#items.clear();
  }

  read({ prefixedKey }: Item): object {
    const fails = this.#fails('read', prefixedKey);
    // To an iPhone what can't be read is missing.
    if (fails && this.#system === 'android') this.#refuse();
    return { data: fails ? null : (this.#items.get(prefixedKey) ?? null) };
  }

  write({ prefixedKey, data }: Item): void {
    if (this.#fails('write', prefixedKey)) {
      // Android makes the key first; an iPhone begins by removing the old value.
      if (this.#system === 'ios') this.#items.delete(prefixedKey);
      else this.#items.set(prefixedKey, this.#items.get(prefixedKey) ?? null);
      this.#refuse();
    }
    this.#items.set(prefixedKey, data);
  }

  remove({ prefixedKey }: Pick<Item, 'prefixedKey'>): object {
    if (this.#fails('remove', prefixedKey)) this.#refuse();
    return { success: this.#items.delete(prefixedKey) };
  }

  #fails(call: StoreFault['call'], prefixedKey: string): boolean {
    const fault = this.#faults.find((one) => one.times && one.call === call && prefixedKey.endsWith(one.key ?? ''));
    if (!fault) return false;
    fault.times!--;
    if (fault.silent) throw new Silence();
    return true;
  }

  #refuse(): never {
    return refuse(`An OS error occurred (${this.#system === 'ios' ? '-25308' : 'KeyStoreException'})`, 'osError');
  }
}
