import { Injectable } from '@angular/core';
import { CustomerCache } from '@app/core/customer/customer-cache';
import type { OrderedDocument } from './document-flow.types';

/** The document of an order, and how far it came. */
export interface Held {
  readonly document: OrderedDocument;
  /** What it was made from; nothing while that is uncertain. */
  request?: string;
  /** Its files are with the bank. */
  isPrepared?: boolean;
  /** The answer to its code was lost: the bank may have carried it out, or may still do so. */
  isUnanswered?: boolean;
  isDone?: boolean;
}

/** In ms. Later the customer means another order of the same kind. */
const remembered = 5 * 60_000;

/**
 * Payments of which nobody knows what became of them. A customer who leaves such a screen and soon orders the same again,
 * from the form or from home, means the same order.
 */
@Injectable({ providedIn: 'root' })
export class UnansweredOrders {
  readonly #orders = new CustomerCache<{ readonly held: Held; readonly since: number }>();

  find(request: string): Held | undefined {
    const { held, since = 0 } = this.#orders.peek(request) ?? {};
    return Date.now() - since < remembered ? held : undefined;
  }

  keep(held: Held): void {
    if (held.request) this.#orders.set(held.request, { held, since: Date.now() });
  }

  drop({ request }: Held): void {
    if (request) this.#orders.drop(request);
  }
}
