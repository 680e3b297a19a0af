import { Injectable, inject } from '@angular/core';
import { ProductsService } from '@app/accounts/products.service';
import { AppHelper } from '@app/core/app/app-helper.service';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { UserDataService } from '@app/core/customer/user-data.service';
import { SecureStorageService } from '@app/core/storage/secure-storage.service';
import { failureText } from '@app/core/utils/errors';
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

type Orders = readonly UnansweredOrder[];

/** Not one of the store's sensitive keys: those are deleted at a sign-out, and when one of them is lost. */
const storeKey = 'unansweredOrders';

const notWritten = 'Не удалось сохранить данные на телефоне. Запрос в банк не отправлен, попробуйте ещё раз.';

const dayMs = 24 * 60 * 60_000;

/** Whether the order stands for a list that the phone has lost: nobody knows whose orders it held, or which. */
export const isLost = ({ id }: UnansweredOrder): boolean => !id;

/** The phone keeps nothing, or can't tell what it keeps: so no order that pays was sent. */
export class StoreFailure {
  readonly errorText: string;

  constructor(errorText: string) {
    this.errorText = errorText;
  }
}

/** The list of unanswered orders. It outlives the lock, a restart and a sign-out; each customer sees only his own. */
@Injectable({ providedIn: 'root' })
export class UnansweredOrders {
  readonly #products = inject(ProductsService);
  readonly #store = inject(SecureStorageService);
  readonly #userData = inject(UserDataService);
  readonly #struckOut = new CustomerCache<true>();

  /** The orders of all customers. Nothing until they have been read: a failure isn't kept. */
  #all?: Promise<Orders>;
  /** As they were read or changed last. */
  #latest: Orders = [];
  /** How often in a row the store has refused the list. An iPhone has deleted the one before by then. */
  #refusals = 0;
  #nextTry?: ReturnType<typeof setTimeout>;

  constructor() {
    // Out of view the phone may end the app.
    inject(AppHelper).appState$.subscribe(() => void this.#writeAgain());
    // An iPhone without its screen lock keeps nothing.
    this.#store.logOutEvent$.subscribe(() => {
      this.#refusals ||= 1;
      void this.#writeAgain();
    });
    this.#products.mayChange = () => {
      const { id } = this.#userData.userData.clientInfo ?? {};
      return this.#latest.some((order) => isRecent(order) && order.customer === id);
    };
  }

  /** Those of the signed-in customer, oldest first. Fails when nobody can tell whether there are any. */
  async list(): Promise<UnansweredOrder[]> {
    await this.#writeAgain();
    // The phone's clock has been set back since: their age counts from now on.
    if ((await this.#read()).some(isAhead))
      await this.#change((all) => all.map((order) => (isAhead(order) ? { ...order, sentAt: Date.now() } : order)));
    const all = (await this.#read()).filter(isRecent);
    const customer = all.length ? await this.#customer() : undefined;
    return all.filter((order) => isLost(order) || order.customer === customer);
  }

  async has(id: string): Promise<boolean> {
    return (await this.list()).some((order) => order.id === id);
  }

  /** The bank has carried this document out, has refused it, or may still do either: it is never changed. */
  async isSpent(id: string): Promise<boolean> {
    const isListed = (await this.list()).some((order) => isLost(order) || order.id === id);
    return isListed || !!this.#struckOut.peek(id);
  }

  /** Adds the order, and fails unless the phone has written it down: then nothing may leave that could carry it out. */
  async enter({ id, ids, docType, docModule }: OrderedDocument, words: string): Promise<void> {
    const customer = await this.#customer();
    const order = { id, ids, docType, docModule, customer, sentAt: Date.now(), words };
    const isWritten = await this.#change((all) => [...without(id, all).filter(isRecent), order], true);
    if (!isWritten) throw new StoreFailure(notWritten);
  }

  /** Removes the order: the customer knows what became of it, or has decided without knowing. */
  async strikeOut(id: string): Promise<void> {
    this.#struckOut.set(id, true);
    await this.withdraw(id);
  }

  /** Removes an order with which the bank has done nothing: its document can still be changed. */
  async withdraw(id: string): Promise<void> {
    // What stays is asked about once more.
    await this.#change((all) => without(id, all)).catch(() => false);
  }

  async #customer(): Promise<string> {
    return (await this.#userData.getClientInfo()).id!;
  }

  #read(): Promise<Orders> {
    if (this.#all) return this.#all;
    const lost = [{ id: '', docType: '', customer: '', sentAt: Date.now(), words: '' }];
    const stored = this.#store.getForSure<UnansweredOrder[]>(storeKey, lost).catch((error: unknown) => {
      throw new StoreFailure(failureText(error));
    });
    return this.#keep(stored.then(getArray));
  }

  #keep(reading: Promise<Orders>): Promise<Orders> {
    this.#all = reading;
    reading.then(
      (orders) => {
        this.#latest = orders;
        if (this.#products.mayChange()) this.#products.resetProductsCacheTimer();
      },
      () => (this.#all = this.#all === reading ? undefined : this.#all),
    );
    return reading;
  }

  /** Changes run one after the other, each with its write to the store. False when that failed. */
  async #change(edit: (orders: Orders) => Orders, onlyWritten = false): Promise<boolean> {
    let isWritten = true;
    await this.#keep(
      this.#read().then(async (before) => {
        const after = edit(before);
        if (after === before && !this.#refusals) return before;
        isWritten = await (after.length ? this.#store.set(storeKey, after) : this.#store.remove(storeKey));
        this.#refusals = isWritten ? 0 : this.#refusals + 1;
        clearTimeout(this.#nextTry);
        if (!isWritten) this.#nextTry = setTimeout(() => void this.#writeAgain(), this.#refusals * 1000);
        return isWritten || !onlyWritten ? after : before;
      }),
    );
    return isWritten;
  }

  async #writeAgain(): Promise<void> {
    if (this.#refusals) await this.#change((all) => all).catch(() => false);
  }
}

const isRecent = ({ sentAt }: UnansweredOrder): boolean => Date.now() - sentAt < dayMs;

const isAhead = ({ sentAt }: UnansweredOrder): boolean => sentAt > Date.now();

const without = (id: string, orders: Orders): Orders => {
  const others = orders.filter((order) => order.id !== id);
  return others.length < orders.length ? others : orders;
};
