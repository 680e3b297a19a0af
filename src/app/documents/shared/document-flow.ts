import { computed, DestroyRef, ElementRef, inject, signal } from '@angular/core';
import { confirmCancel, isSilent, refusedForGood } from '@app/core/api/silent-errors';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import type { ConfirmOptions, ConfirmResult } from '@app/core/confirm/confirm.types';
import { isCovered, uncovered } from '@app/core/navigation/covered';
import { mustBeSeen, Outcomes } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { failureText, isAnswer } from '@app/core/utils/errors';
import { readSum } from '@app/core/utils/money';
import { ProductsService } from '@app/accounts/products.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { unbrokenSum } from '@app/shared/pipes/formats';
import type { DocumentChange, DocumentOrder, OrderedDocument, OrderStep, OrderWords } from './document-flow.types';
import { EarlierOrders, heldBack } from './earlier-orders';
import { type Fate, isInDoubt, maxFateReads, OrderFates } from './order-fate';
import { requestKey } from './request-key';
import { StoreFailure, UnansweredOrders } from './unanswered-orders';

/**
 * Shown when it is unknown whether the bank has taken the code. It asks for another tap: a new order would pay twice.
 */
const tapToAsk =
  'Возможно, операция уже выполняется. Чтобы узнать это, нажмите кнопку ещё раз: дважды операция не выполнится.';

/**
 * What the bank was sent last without an answer, by which it may have carried the order out, or may still do so. A
 * "request" for a code does so only where no code is needed.
 */
type Sent = 'request' | 'code' | undefined;

/** The document of an order, and how far it came. */
class Held {
  readonly document: OrderedDocument;
  /** The key of the request that the document was made from; undefined while that is uncertain. */
  request?: string;
  /** Its files are with the bank. */
  isPrepared = false;
  isDone = false;
  readonly #sent = signal<Sent>(undefined);

  constructor(document: OrderedDocument, request?: string) {
    this.document = document;
    this.request = request;
  }

  get sent(): Sent {
    return this.#sent();
  }

  set sent(sent: Sent) {
    this.#sent.set(sent);
  }
}

/** Nobody knows whether the bank has carried the order out. */
export class PerhapsDone {
  readonly errorText: string;

  constructor(error?: unknown) {
    this.errorText = `${failureText(error)}\n${tapToAsk}`;
  }
}

/**
 * Everything the customer orders goes through here: create a document once, have it confirmed, tell the outcome. Each
 * screen has its own flow. The document outlives a failure, so that the next tap asks about the same one and nothing is
 * paid twice.
 *
 * The flow never guesses whether another order repeats an earlier one: an order that `pays` stays in `UnansweredOrders`
 * while the customer may not know its outcome. Before the next such order the bank is asked about that list, and the
 * customer decides.
 */
export class DocumentFlow {
  readonly #confirm = inject(ConfirmService);
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #outcomes = inject(Outcomes);
  readonly #products = inject(ProductsService);
  readonly #listed = inject(UnansweredOrders);
  readonly #busy = signal(false);
  readonly #hasOrdered = signal(false);

  readonly #left = new AbortController();
  readonly #host = inject<ElementRef<HTMLElement>>(ElementRef, { optional: true })?.nativeElement;
  /** Nothing is asked over another page: the order ends there as if the customer had closed the prompt. */
  readonly #stillHere = {
    throwIfAborted: (): void => {
      this.#left.signal.throwIfAborted();
      if (this.#host && isCovered(this.#host)) throw confirmCancel;
    },
  };

  readonly #fates = new OrderFates(this.#left.signal);
  readonly #earlier = new EarlierOrders(this.#fates, this.#stillHere);

  #held?: Held;
  /** All documents of this screen, also those that a changed request has replaced. */
  readonly #documents = signal<readonly Held[]>([]);
  /** The request that this screen has paid. */
  #paid?: string;
  #step: OrderStep = 'create';

  constructor() {
    // The lock may fall in the middle. Nobody is asked for a code, or told anything, over the PIN page.
    inject(DestroyRef).onDestroy(() => this.#left.abort(confirmCancel));
    // After a lost answer the same button asks again, and must stay within reach.
    mustBeSeen(this.mayBeDone);
  }

  /** True from the first tap to the outcome: buttons and steps back do nothing meanwhile. */
  readonly busy = this.#busy.asReadonly();

  /**
   * The bank may have carried out something that was ordered here, or may still do so: the screen must not say that it
   * has failed.
   */
  readonly mayBeDone = computed(() => this.#documents().some(({ sent }) => sent));

  /** Something that was ordered here is done: a step back from now on gives nothing up. */
  readonly hasOrdered = this.#hasOrdered.asReadonly();

  /** The same, also where it is unknown: the bank has the order, or may have it. */
  readonly isOrdered = computed(() => this.hasOrdered() || this.mayBeDone());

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
   * tap with this request turns out to have paid it.
   */
  create<T extends OrderedDocument>(order: DocumentOrder<T>): Promise<T | undefined> {
    return this.#told(order, async () => {
      const { document, isDone } = await this.#hold(order);
      return (isDone ? { ...document, confirmed: true } : document) as T;
    });
  }

  /** Saves a draft: a document of its own, never the one that `run` confirms. */
  draft<T extends OrderedDocument>(order: DocumentOrder<T>): Promise<T | undefined> {
    return this.#told(order, async () => {
      const document = await created(order);
      this.#step = 'prepare';
      await order.prepare?.(document, 'new');
      return document;
    });
  }

  /** Whether an earlier screen has left a document that the bank made itself in doubt. This one then goes on from there. */
  async recall(existing: OrderedDocument): Promise<boolean> {
    const isListed = await this.#listed.has(existing.id);
    if (isListed) this.#keep(existing, true);
    return isListed;
  }

  /** Lets this screen pay the same once more: the customer has tapped "Повторить". */
  forget(): void {
    this.#paid = undefined;
  }

  async #told<T extends OrderedDocument>(order: DocumentOrder<T>, work: () => Promise<T>): Promise<T | undefined> {
    if (this.#busy() || this.#paid === requestKey(order.request)) return undefined;
    const left = this.#left.signal;
    try {
      const document = await this.#alone(work);
      await this.#inView();
      return left.aborted ? undefined : document;
    } catch (error) {
      if (error === heldBack) return undefined;
      await this.#inView();
      if (left.aborted) return undefined;
      if (error === confirmCancel) order.cancelled?.();
      else if (!isSilent(error)) await this.#tell(order, error);
      return undefined;
    }
  }

  async #inView(): Promise<void> {
    if (this.#host) await uncovered(this.#host);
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
    if (order.confirmedOutside) {
      await this.#writeDown(held, order);
      // The lock has fallen meanwhile: the outside page doesn't open.
      if (this.#left.signal.aborted) this.#withdraw(held, order);
      this.#held = undefined;
      this.#earlier.forget();
      return document;
    }
    if (!held.isDone) await this.#haveConfirmed(held, order);
    held.isDone = true;
    this.#step = 'finish';
    await order.finish?.(document);
    held.sent = undefined;
    this.#held = undefined;
    if (order.pays) {
      this.#paid = held.request;
      // Marked here, in case the customer steps back before the result page has opened.
      this.#products.resetProductsCacheTimer();
    }
    this.#hasOrdered.set(true);
    // The customer can step back again before the page with the result has opened.
    this.#outcomes.come();
    return document;
  }

  /** The document for this request: the existing one, changed where that is possible, or a new one. */
  async #hold<T extends OrderedDocument>(order: DocumentOrder<T>): Promise<Held> {
    const request = requestKey(order.request);
    const { existing } = order;
    let held = this.#held;
    if (order.pays) await this.#earlier.letDecide(request, held?.request === request ? held.document.id : existing?.id);
    if (existing && held?.request !== request && (await this.recall(existing))) {
      held = this.#held!;
      await this.#askAgain(held, order);
      if (held.isDone) held.request = request;
    }
    let change: DocumentChange = 'same';
    if (held?.request !== request) {
      const earlier = order.edits && !held?.isDone && !held?.sent ? held : undefined;
      // Should the answer be lost, nobody knows which of the two requests the document holds.
      if (earlier) earlier.request = undefined;
      const document = await created(order, earlier?.document as T | undefined);
      // A document that the bank made itself may have got its code on another screen.
      const isListed = !!order.pays && (await this.#listed.has(document.id));
      held = this.#keep(document, isListed, request);
      change = earlier ? 'changed' : 'new';
    } else if (held.sent && !held.isDone) {
      await this.#askAgain(held, order);
    }
    if (!held.isPrepared && !held.isDone) {
      this.#step = 'prepare';
      await order.prepare?.(held.document as T, change);
      held.isPrepared = true;
    }
    this.#left.signal.throwIfAborted();
    return held;
  }

  #keep(document: OrderedDocument, isListed: boolean, request?: string): Held {
    const held = new Held(document, request);
    if (isListed) held.sent = 'code';
    this.#documents.update((all) => [...all.filter((one) => one.document.id !== document.id), held]);
    return (this.#held = held);
  }

  async #haveConfirmed<T extends OrderedDocument>(held: Held, order: DocumentOrder<T>): Promise<void> {
    const document = held.document as T;
    if (document.confirmed) return;
    this.#step = 'confirm';
    let needsCode = false;
    const options: ConfirmOptions = {
      ...order.confirm,
      left: this.#stillHere,
      beforeCode: () => this.#writeDown(held, order),
      notConfirmed: () => {
        needsCode = true;
        // So an earlier request for one has done nothing.
        if (held.sent === 'request') held.sent = undefined;
        this.#withdraw(held, order);
      },
      quietRefusal: true,
    };
    // Written down first: the bank may pay at once, without asking for a code.
    await this.#writeDown(held, order).catch((error: unknown) => {
      throw held.sent ? this.#doubt(error) : error;
    });
    let answer: ConfirmResult;
    try {
      answer = await this.#askCode(document, order, options);
    } catch (error) {
      if (isSilent(error)) throw error;
      return this.#afterFailure(held, order, error, needsCode);
    }
    if (answer.result !== 'success') await this.#afterRefusalForGood(held, order, answer.reason);
  }

  #askCode<T extends OrderedDocument>(
    document: T,
    { confirmBy }: DocumentOrder<T>,
    options: ConfirmOptions,
  ): Promise<ConfirmResult> {
    const { id, ids, docType } = document;
    return confirmBy
      ? confirmBy(document, options, this.#confirm)
      : this.#confirm.confirmDocument(ids ? [...ids] : id, docType, options);
  }

  /** Fails, unless the bank turns out to have taken the order. */
  async #afterFailure<T extends OrderedDocument>(
    held: Held,
    order: DocumentOrder<T>,
    error: unknown,
    needsCode: boolean,
  ): Promise<void> {
    const isRefusal = isAnswer(error);
    if (!isRefusal && held.sent !== 'code') held.sent = needsCode ? 'code' : 'request';
    const fate = await this.#fateOf(held, order, held.sent ? maxFateReads : 1);
    // A failed request for a code is retried automatically, so the refusal may mean that the first try has paid.
    if (order.pays && !needsCode && isInDoubt(fate)) held.sent ??= 'request';
    if (fate.is === 'taken' && (order.pays || held.sent)) return;
    if (fate.is === 'refused') throw this.#refusal(held, order, isRefusal ? error : { errorText: fate.reason });
    if (held.sent) throw this.#doubt(error);
    this.#withdraw(held, order);
    throw error;
  }

  /**
   * Fails, unless the order is done: the bank may refuse a second code for what is under way, and the right code, too, when
   * the network has delivered it twice.
   */
  async #afterRefusalForGood<T extends OrderedDocument>(
    held: Held,
    order: DocumentOrder<T>,
    untold?: string,
  ): Promise<void> {
    const left = this.#left.signal;
    const fate = await this.#fateOf(held, order, held.sent ? maxFateReads : 1);
    if (fate.is === 'taken') return;
    if (held.sent && isInDoubt(fate)) throw this.#doubt({ errorText: untold });
    if (fate.is !== 'open') held.sent = undefined;
    if (untold && !left.aborted) await this.#alerts.showUnsuccessAlert(untold);
    // Where nothing could be read, the bank is asked once more before the next order.
    if (fate.is !== 'unclear') this.#withdraw(held, order);
    this.#held = undefined;
    if (!left.aborted) order.refused?.(held.document as T);
    throw refusedForGood;
  }

  /**
   * Handles another tap after a lost answer. The same document can't be paid twice, so one check of its status is
   * enough.
   */
  async #askAgain<T extends OrderedDocument>(held: Held, order: DocumentOrder<T>): Promise<void> {
    this.#step = 'confirm';
    const { is, reason } = await this.#fateOf(held, order, 1);
    if (is === 'refused') throw this.#refusal(held, order, { errorText: reason });
    if (is === 'unclear') throw this.#doubt();
    held.isDone = is === 'taken';
  }

  async #writeDown<T extends OrderedDocument>({ document }: Held, { pays }: DocumentOrder<T>): Promise<void> {
    if (!pays) return;
    const words = typeof pays === 'function' ? pays(document as T) : pays;
    await this.#listed.enter(document, wordsOf(words));
  }

  /** The bank did nothing with the last request, so the order leaves the list, unless an earlier code is unanswered. */
  #withdraw<T extends OrderedDocument>({ document, sent }: Held, { pays }: DocumentOrder<T>): void {
    if (pays && !sent) void this.#listed.withdraw(document.id);
  }

  /** The bank has given the document up: the next tap makes a new one. */
  #refusal<T extends OrderedDocument>(held: Held, { pays }: DocumentOrder<T>, error: unknown): unknown {
    this.#products.resetProductsCacheTimer();
    held.sent = undefined;
    this.#held = undefined;
    if (pays) void this.#listed.strikeOut(held.document.id);
    return error;
  }

  #doubt(error?: unknown): PerhapsDone {
    // The money may have been debited, so the balances are stale.
    this.#products.resetProductsCacheTimer();
    return new PerhapsDone(error);
  }

  #fateOf<T extends OrderedDocument>({ document }: Held, { isTaken }: DocumentOrder<T>, times: number): Promise<Fate> {
    const look = async (): Promise<Fate> =>
      isTaken ? { is: (await isTaken(document as T)) ? 'taken' : 'open' } : this.#fates.read(document);
    return this.#fates.watch(look, times, ({ is }) => is === 'taken' || is === 'refused');
  }

  async #tell<T extends OrderedDocument>({ tell }: DocumentOrder<T>, error: unknown): Promise<void> {
    const perhapsDone = error instanceof PerhapsDone;
    const byBank = !perhapsDone && !(error instanceof StoreFailure) && isAnswer(error);
    if (tell) await tell({ error, text: failureText(error), step: this.#step, byBank, perhapsDone });
    else await this.#alerts.showFailure(error);
  }
}

async function created<T extends OrderedDocument>(order: DocumentOrder<T>, earlier?: T): Promise<T> {
  const document = await order.create(earlier);
  if (!document?.id) throw document;
  return document;
}

/** The sum stays on one line. */
function wordsOf({ title, sum, currency }: OrderWords): string {
  return readSum(sum) > 0 ? `${title}, ${unbrokenSum(sum, currency)}` : title;
}
