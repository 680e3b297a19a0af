import { inject } from '@angular/core';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ProductsService } from '@app/accounts/products.service';
import { type Fate, maxFateReads, type OrderFates } from './order-fate';
import { isLost, type UnansweredOrder, UnansweredOrders } from './unanswered-orders';

const codeUnderWayMs = 10 * 60_000;

/** Thrown when the customer, asked about earlier unanswered orders, chooses not to send this one. */
export const heldBack = Symbol('heldBack');

/** An unanswered order as the bank has just told of it. */
interface EarlierOrder {
  readonly order: UnansweredOrder;
  readonly isTaken: boolean;
}

/** Asks about the unanswered orders before a screen sends another one that pays. */
export class EarlierOrders {
  readonly #alerts = inject(AlertsService);
  readonly #products = inject(ProductsService);
  readonly #unanswered = inject(UnansweredOrders);
  readonly #fates: OrderFates;
  readonly #stillHere: Pick<AbortSignal, 'throwIfAborted'>;

  /** The request that the customer wants sent, and the unanswered orders that he knew of then. */
  #decided?: { readonly request: string; readonly despite: readonly UnansweredOrder[] };

  constructor(fates: OrderFates, stillHere: Pick<AbortSignal, 'throwIfAborted'>) {
    this.#fates = fates;
    this.#stillHere = stillHere;
  }

  /** The bank tells what became of all but the order's `own` document, and the customer decides. */
  async letDecide(request: string, own?: string): Promise<void> {
    const others = (await this.#unanswered.list()).filter(({ id }) => id !== own);
    const known = this.#decided?.request === request ? this.#decided.despite : [];
    if (others.every((order) => known.includes(order))) return;

    const read = await Promise.all(others.map((order) => this.#read(order)));
    const remaining = read.filter((one) => !!one);
    this.#stillHere.throwIfAborted();
    if (remaining.length) {
      this.#products.resetProductsCacheTimer();
      const { role } = await this.#alerts.ask({
        header: 'Внимание!',
        message: [...remaining.map(earlierText), 'Отправить ещё одну?'].join('\n\n'),
        buttons: [
          { text: 'Отмена', role: 'cancel' },
          { text: 'Отправить', role: 'send' },
        ],
      });
      if (role !== 'send') throw heldBack;
    }
    for (const { order, isTaken } of remaining) {
      if (isTaken || isLost(order) || !mayBeUnderWay(order)) void this.#unanswered.strikeOut(order.id);
    }
    this.#decided = { request, despite: others };
  }

  /** The next order is asked about anew. */
  forget(): void {
    this.#decided = undefined;
  }

  /** Reads what became of an earlier order. One that came to nothing is struck out, and gives undefined. */
  async #read(order: UnansweredOrder): Promise<EarlierOrder | undefined> {
    if (isLost(order)) return { order, isTaken: false };
    const isLate = !mayBeUnderWay(order);
    const isFinal = ({ is }: Fate): boolean => is === 'taken' || is === 'refused' || (is === 'open' && isLate);
    const { is } = await this.#fates.watch(() => this.#fates.read(order), maxFateReads, isFinal);
    const isLapsed = is === 'refused' || (is === 'open' && isLate && !isCardTransfer(order));
    if (!isLapsed) return { order, isTaken: is === 'taken' };
    void this.#unanswered.strikeOut(order.id);
    return undefined;
  }
}

/** The code was given on an outside page, of which the bank may hear late or never: to it the order stays open. */
const isCardTransfer = ({ docModule }: UnansweredOrder): boolean => docModule === 'best2pay';

const mayBeUnderWay = ({ sentAt }: UnansweredOrder): boolean => Date.now() - sentAt < codeUnderWayMs;

function earlierText({ order: { words }, isTaken }: EarlierOrder): string {
  return isTaken
    ? `Предыдущая операция уже принята банком: ${words}.`
    : `Возможно, предыдущая операция уже выполняется${words && `: ${words}`}.`;
}
