import { DestroyRef, inject, signal } from '@angular/core';
import { confirmCancel, isSilent, refusedForGood } from '@app/core/api/silent-errors';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import type { ConfirmOptions, ConfirmResult } from '@app/core/confirm/confirm.types';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { failureText, isAnswer } from '@app/core/utils/errors';
import { getArray } from '@app/core/utils/values';
import { ProductsService } from '@app/products/products.service';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import { DocumentService } from '../document.service';
import type { DocumentRecord } from '../documents.types';
import { poll } from '../poll';
import type { DocumentChange, DocumentOrder, OrderedDocument, OrderStep } from './document-flow.types';
import { refusedStates } from './follow-documents';
import { requestKey } from './request-key';
import { type Held, UnansweredOrders } from './unanswered-orders';

/** Told when nobody knows whether the bank has taken the code: a new order in place of another tap would pay twice. */
const mayBeDone = 'Возможно, операция уже выполняется. Нажмите кнопку ещё раз, чтобы узнать: дважды она не выполнится.';

/** How often the bank is asked, every two seconds, what became of an order. */
const looks = 4;

/** "open": the bank waits for a code, or has not yet looked at the one it got. "unclear": nothing may follow it. */
interface Fate {
  readonly is: 'taken' | 'refused' | 'open' | 'unclear';
  readonly reason?: string;
}

/** Nobody knows whether the bank has carried the order out. */
export class PerhapsDone {
  readonly errorText: string;

  constructor(error?: unknown) {
    this.errorText = `${failureText(error)}\n${mayBeDone}`;
  }
}

/**
 * The road of everything the customer orders: create a document once, have it confirmed, tell the outcome. One for each
 * screen. The document outlives a failure, so that the next tap asks about the same one and nothing is paid twice.
 */
export class DocumentFlow {
  readonly #confirm = inject(ConfirmService);
  readonly #documents = inject(DocumentService);
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #unanswered = inject(UnansweredOrders);
  readonly #busy = signal(false);

  readonly #left = new AbortController();

  #held?: Held;
  #step: OrderStep = 'create';

  constructor() {
    // The lock may fall in the middle. Nobody is asked for a code, or told anything, over the PIN page.
    inject(DestroyRef).onDestroy(() => this.#left.abort(confirmCancel));
  }

  /** True from the first tap to the outcome: buttons and steps back do nothing meanwhile. */
  readonly busy = this.#busy.asReadonly();

  /** The executed document, or nothing when there is nothing more to do: the customer has been told, or has left. */
  run<T extends OrderedDocument>(order: DocumentOrder<T>): Promise<T | undefined> {
    return this.#told(order, () => this.#run(order));
  }

  /**
   * Like `run`, for a service whose caller tells failures: those of the bank, `PerhapsDone`, "confirmCancel", and ends
   * that were told already. A second call meanwhile never ends.
   */
  runOrFail<T extends OrderedDocument>(order: DocumentOrder<T>): Promise<T> {
    return this.#busy() ? new Promise(() => undefined) : this.#alone(() => this.#run(order));
  }

  /**
   * Only creates the document, for a later `run` with the same request to confirm. It comes `confirmed` when an earlier
   * order turns out to be done.
   */
  create<T extends OrderedDocument>(order: DocumentOrder<T>): Promise<T | undefined> {
    return this.#told(order, async () => {
      const { document, isDone } = await this.#hold(order);
      return (isDone ? { ...document, confirmed: true } : document) as T;
    });
  }

  /** A document that is only kept, and never the one that `run` confirms. */
  draft<T extends OrderedDocument>(order: DocumentOrder<T>): Promise<T | undefined> {
    return this.#told(order, async () => {
      const document = await created(order);
      this.#step = 'prepare';
      await order.prepare?.(document, 'new');
      return document;
    });
  }

  async #told<T extends OrderedDocument>(order: DocumentOrder<T>, work: () => Promise<T>): Promise<T | undefined> {
    if (this.#busy()) return undefined;
    const left = this.#left.signal;
    try {
      const document = await this.#alone(work);
      return left.aborted ? undefined : document;
    } catch (error) {
      if (left.aborted) return undefined;
      if (error === confirmCancel) order.cancelled?.();
      else if (!isSilent(error)) await this.#tell(order, error);
      return undefined;
    }
  }

  async #alone<T>(work: () => Promise<T>): Promise<T> {
    this.#busy.set(true);
    this.#step = 'create';
    const release = this.#navigation.stay();
    try {
      return await this.#loader.during(work());
    } finally {
      release();
      this.#busy.set(false);
    }
  }

  async #run<T extends OrderedDocument>(order: DocumentOrder<T>): Promise<T> {
    const held = await this.#hold(order);
    const document = held.document as T;
    if (!held.isDone) await this.#haveConfirmed(held, order);
    held.isDone = true;
    this.#step = 'finish';
    await order.finish?.(document);
    this.#forget(held);
    // He has entered his code, and will not see that it is done.
    if (this.#left.signal.aborted && !document.confirmed) this.#leaveOpen(held, order);
    return document;
  }

  #leaveOpen<T extends OrderedDocument>(held: Held, { pays }: DocumentOrder<T>): void {
    held.isUnanswered = true;
    if (pays) this.#unanswered.keep(held);
  }

  #forget(held: Held): void {
    this.#held = undefined;
    this.#unanswered.drop(held);
  }

  /** The document of this request: the one there is, changed where that is possible, or a new one. */
  async #hold<T extends OrderedDocument>(order: DocumentOrder<T>): Promise<Held> {
    const request = `${this.#navigation.current()} ${requestKey(order.request)}`;
    if (order.pays && this.#held?.request !== request) this.#held = this.#unanswered.find(request) ?? this.#held;
    if (this.#held?.isUnanswered) await this.#askAgain(this.#held, order, request);
    let held = this.#held;
    let change: DocumentChange = 'same';
    if (!held || held.request !== request) {
      const earlier = order.edits && !held?.isDone ? held : undefined;
      // Should the answer be lost, nobody knows which of the two requests the document holds.
      if (earlier) earlier.request = undefined;
      held = this.#held = { document: await created(order, earlier?.document as T | undefined), request };
      change = earlier ? 'changed' : 'new';
    }
    if (!held.isPrepared && !held.isDone) {
      this.#step = 'prepare';
      await order.prepare?.(held.document as T, change);
      held.isPrepared = true;
    }
    this.#left.signal.throwIfAborted();
    return held;
  }

  async #haveConfirmed<T extends OrderedDocument>(held: Held, order: DocumentOrder<T>): Promise<void> {
    const document = held.document as T;
    if (document.confirmed) return;
    this.#step = 'confirm';
    const left = this.#left.signal;
    try {
      const { result } = await this.#askCode(document, order, { ...order.confirm, left });
      if (result === 'success') return;
      this.#forget(held);
      if (!left.aborted) order.refused?.(document);
      throw refusedForGood;
    } catch (error) {
      if (isSilent(error)) throw error;
      // To an order that is under way already, the bank may refuse a second code.
      const isRefusal = isAnswer(error);
      if (!isRefusal) this.#leaveOpen(held, order);
      const fate = await this.#fateOf(held, order, held.isUnanswered ? looks : 1);
      if (fate.is === 'taken') return;
      const failure = this.#failure(held, fate, error);
      throw isRefusal ? error : failure;
    }
  }

  #askCode<T extends OrderedDocument>(
    document: T,
    { confirmBy }: DocumentOrder<T>,
    options: ConfirmOptions,
  ): Promise<ConfirmResult> {
    const { id, ids, docType, docModule } = document;
    return confirmBy
      ? confirmBy(document, options)
      : this.#confirm.confirmDocument(ids ? [...ids] : id, docType, options, docModule);
  }

  /** The answer to the last code was lost. Before anything else is made, the bank tells what came of it. */
  async #askAgain<T extends OrderedDocument>(held: Held, order: DocumentOrder<T>, request: string): Promise<void> {
    this.#step = 'confirm';
    // The same document can't be paid twice. Another one could, so the bank gets time to act.
    const fate = await this.#fateOf(held, order, held.request === request ? 1 : looks);
    if (fate.is === 'open') return;
    if (fate.is !== 'taken') throw this.#failure(held, fate);
    this.#forget(held);
    this.#held = { document: held.document, request, isDone: true };
  }

  #failure(held: Held, { is, reason }: Fate, error?: unknown): unknown {
    // The money may be gone all the same.
    this.#products.resetProductsCacheTimer();
    if (is !== 'refused') return new PerhapsDone(error);
    this.#forget(held);
    return { errorText: reason };
  }

  async #fateOf<T extends OrderedDocument>(
    { document }: Held,
    { isTaken }: DocumentOrder<T>,
    times: number,
  ): Promise<Fate> {
    const { id, ids, docType, docModule = 'tarnisfl' } = document;
    const look = async (): Promise<Fate> => {
      if (isTaken) return { is: (await isTaken(document as T)) ? 'taken' : 'open' };
      return fateOf(getArray<DocumentRecord>(await this.#documents.getDoc(docModule, docType, ids ?? id)));
    };
    const options = { times, after: 0, stop: this.#left.signal };
    return poll(look, ({ is }) => is === 'taken' || is === 'refused', options).catch((error: unknown) => {
      if (isSilent(error)) throw error;
      return { is: 'unclear' };
    });
  }

  async #tell<T extends OrderedDocument>({ tell }: DocumentOrder<T>, error: unknown): Promise<void> {
    const perhapsDone = error instanceof PerhapsDone;
    const byBank = !perhapsDone && isAnswer(error);
    if (tell) await tell({ error, text: failureText(error), step: this.#step, byBank, perhapsDone });
    else await this.#alerts.showFailure(error);
  }
}

async function created<T extends OrderedDocument>(order: DocumentOrder<T>, earlier?: T): Promise<T> {
  const document = await order.create(earlier);
  if (!document?.id) throw document;
  return document;
}

/** Of several documents one that is on its way or done decides: the customer has paid. */
function fateOf(documents: readonly DocumentRecord[]): Fate {
  const fates = documents.map(({ status }) => fateByState(status?.toLowerCase() ?? ''));
  const is = (['taken', 'unclear', 'open', 'refused'] as const).find((one) => fates.includes(one)) ?? 'unclear';
  return { is, reason: documents.find(({ declineInfo }) => declineInfo)?.declineInfo };
}

function fateByState(state: string): Fate['is'] {
  if (['', 'new', 'draft', 'wait_confirm'].includes(state)) return 'open';
  // Held by the bank's fraud check.
  if (state === 'antifraud_suspicious') return 'unclear';
  return refusedStates.includes(state) ? 'refused' : 'taken';
}
