import { Injectable, inject } from '@angular/core';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { UserDataService } from '@app/core/customer/user-data.service';
import { SecureStorageService } from '@app/core/storage/secure-storage.service';
import { getArray } from '@app/core/utils/values';
import type { OrderedDocument } from './document-flow.types';

/** An order that the bank may have carried out without the customer's knowing. Holds no request and no card data. */
export interface UnansweredOrder extends Omit<OrderedDocument, 'confirmed'> {
  readonly customer: string;
  /** In ms: when the last request that could carry the order out was sent. */
  readonly sentAt: number;
  /** The words by which the customer recognises it: "Перевод себе, 1 500,00 ₽". */
  readonly words: string;
}

/** Not one of the store's sensitive keys: those are deleted at a sign-out, and an unreadable one wipes the store. */
const storeKey = 'unansweredOrders';

const day = 24 * 60 * 60_000;

/** The list of unanswered orders. It outlives the lock, a restart and a sign-out; each customer sees only his own. */
@Injectable({ providedIn: 'root' })
export class UnansweredOrders {
  readonly #store = inject(SecureStorageService);
  readonly #userData = inject(UserDataService);
  readonly #struckOut = new CustomerCache<true>();

  /** The orders of all customers. Read once, so that the list also works while the store fails. */
  #all?: Promise<readonly UnansweredOrder[]>;

  /** Those of the signed-in customer, oldest first. */
  async list(): Promise<UnansweredOrder[]> {
    const all = (await this.#read()).filter(isRecent);
    const customer = all.length ? await this.#customer() : undefined;
    return all.filter((order) => order.customer === customer);
  }

  async has(id: string): Promise<boolean> {
    return (await this.list()).some((order) => order.id === String(id));
  }

  /** The bank has carried this document out, has refused it, or may still do either: it is never changed. */
  async isSpent(id: string): Promise<boolean> {
    return (await this.has(id)) || !!this.#struckOut.peek(String(id));
  }

  /** Adds the order. Resolves when the store has written it, or has failed to. */
  async enter({ id, ids, docType, docModule }: OrderedDocument, words: string): Promise<void> {
    const customer = await this.#customer();
    if (!customer) return;
    await this.#replace(id, { id: String(id), ids, docType, docModule, customer, sentAt: Date.now(), words });
  }

  /** Removes the order: the customer knows what became of it, or has decided without knowing. */
  strikeOut(id: string): Promise<void> {
    this.#struckOut.set(String(id), true);
    return this.#replace(id);
  }

  /** Removes an order with which the bank has done nothing: its document can still be changed. */
  withdraw(id: string): Promise<void> {
    return this.#replace(id);
  }

  #customer(): Promise<string | undefined> {
    return this.#userData.getClientInfo().then(
      ({ id }) => id,
      () => undefined,
    );
  }

  #read(): Promise<readonly UnansweredOrder[]> {
    return (this.#all ??= this.#store.get<UnansweredOrder[]>(storeKey, []).then(getArray));
  }

  /** Changes run one after the other, each with its write to the store. */
  async #replace(id: string, ...by: UnansweredOrder[]): Promise<void> {
    this.#all = this.#read().then(async (before) => {
      const all = [...before.filter((order) => isRecent(order) && order.id !== String(id)), ...by];
      if (!by.length && all.length === before.length) return before;
      await (all.length ? this.#store.set(storeKey, all) : this.#store.remove(storeKey));
      return all;
    });
    await this.#all;
  }
}

const isRecent = ({ sentAt }: UnansweredOrder): boolean => Date.now() - sentAt < day;
