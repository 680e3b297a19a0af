import { computed, effect, inject, signal } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { untilLeft } from '@app/core/navigation/until-left';
import { failureText } from '@app/core/utils/errors';
import { readSum, sumMoney, toDecimals } from '@app/core/utils/money';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { formatMoney } from '@app/shared/pipes/formats';
import { requestKey } from './request-key';

/** The bank's answer about a fee, in the currency of the account debited. */
export interface CommissionAnswer {
  /** Absent when there is no fee. */
  readonly amount?: string | number;
  /** Set by services that never fail: the amount is only a placeholder. */
  readonly failed?: boolean;
  /** Why it failed. */
  readonly error?: unknown;
}

/** An answer whose amount is certain: "39.00". */
export type Fee<Answer = CommissionAnswer> = Answer & { readonly amount: string };

export interface CommissionOptions<Request extends object, Answer extends CommissionAnswer> {
  /** What the fee is asked for, read from signals; nothing while the form lacks something. */
  readonly request: () => Request | undefined;
  readonly load: (request: Request) => Promise<Answer | null | undefined>;
  /** Without it only `ask` asks for the fee. */
  readonly debounceMs?: number;
  /** For screens that tell a failure as a warning: the button of that alert. */
  readonly button?: string;
  /** A failure is told only to who has asked by a tap. */
  readonly quiet?: boolean;
}

/** Stands beside a sum whose fee isn't known. */
export const withoutFee = 'без учёта комиссии';

interface Asked<Request, Answer> {
  readonly request: Request;
  /** The request to the bank, until it is answered. */
  readonly loading?: Promise<unknown>;
  /** Ends when the form has taken the answer: it waits for who has another page in front of him. */
  readonly running?: Promise<Fee<Answer> | undefined>;
  readonly answer?: Answer | null;
  readonly fee?: Fee<Answer>;
}

const isSame = (one: unknown, other: unknown): boolean => requestKey(one) === requestKey(other);

/**
 * The fee for what a form holds. Every change of the form drops it at once, and a late answer to an old question doesn't
 * count. Screens order with a `fee` only: without one, a tap on their paying button calls `ask` instead. Where the bank
 * takes an order whose fee it can't tell, the tap calls `askAgain`, and goes on; should the fee come now, the customer
 * sees the new total before he orders.
 */
export class Commission<Request extends object, Answer extends CommissionAnswer = CommissionAnswer> {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #modals = inject(ModalsService);
  readonly #options: CommissionOptions<Request, Answer>;
  readonly #request = computed(() => this.#options.request(), { equal: isSame });
  readonly #last = signal<Asked<Request, Answer> | undefined>(undefined);
  readonly #present = computed(() => (this.#last()?.request === this.#request() ? this.#last() : undefined));
  /** The failure that the customer was shown last. */
  #told?: string;
  /** A tap waits for the answer. */
  #isTapped = false;
  #isSilent = false;

  constructor(options: CommissionOptions<Request, Answer>) {
    this.#options = options;
    const { debounceMs } = options;
    if (debounceMs === undefined) return;
    effect((changed) => {
      if (!this.#request()) return;
      const timer = setTimeout(() => {
        if (!this.#present()) void this.#ask();
      }, debounceMs);
      changed(() => clearTimeout(timer));
    });
  }

  readonly fee = computed(() => this.#present()?.fee);
  /** What the bank has answered, be it without a fee. */
  readonly answer = computed(() => this.#present()?.answer);

  /** The answer is on its way, or will be asked for in a moment. */
  readonly asking = computed(() => {
    const present = this.#present();
    return present ? !!present.running : this.#options.debounceMs !== undefined && !!this.#request();
  });

  /** The fee as it is shown: "39,00", or a dash while it is unknown. */
  readonly amount = computed(() => shown(this.fee()?.amount));

  /** `sum` plus the fee as it is shown, or a dash while the fee is unknown. */
  total(sum: unknown): string {
    const fee = this.fee();
    return shown(fee && sumMoney(sum, fee.amount));
  }

  /**
   * Asks for the fee now, under the loader. Undefined when that failed, which an alert has told, or when the form has
   * changed meanwhile.
   */
  async ask(): Promise<Fee<Answer> | undefined> {
    this.#told = undefined;
    this.#isTapped = true;
    try {
      return await this.#askUnderLoader();
    } finally {
      this.#isTapped = false;
    }
  }

  /** Like `ask`, for a customer who knows that the fee could not be told: another failure shows no alert. */
  async askAgain(): Promise<Fee<Answer> | undefined> {
    this.#isSilent = true;
    try {
      return await this.#askUnderLoader();
    } finally {
      this.#isSilent = false;
    }
  }

  #askUnderLoader(): Promise<Fee<Answer> | undefined> {
    const fee = this.#ask();
    const loading = this.#present()?.loading;
    if (loading) void this.#loader.during(loading).catch(() => undefined);
    return fee;
  }

  async #ask(): Promise<Fee<Answer> | undefined> {
    const request = this.#request();
    if (!request) return undefined;
    const present = this.#present();
    if (present?.running) return present.running;
    const loading = this.#options.load(request);
    const running = this.#take(request, loading);
    this.#last.set({ request, loading, running });
    return running;
  }

  async #take(request: Request, loading: Promise<Answer | null | undefined>): Promise<Fee<Answer> | undefined> {
    let answer: Answer | null | undefined;
    let fee: Fee<Answer> | undefined;
    let failure: unknown;
    try {
      answer = await this.#here(loading);
      fee = readFee(answer);
    } catch (error) {
      failure = error;
    }
    if (this.#request() !== request) return undefined;
    const answered = { request, answer, fee };
    this.#last.set(answered);
    if (fee) {
      this.#told = undefined;
    } else {
      if (this.#options.debounceMs !== undefined) await this.#editorClosed();
      if (this.#present() === answered) await this.#tell(failure);
    }
    return fee;
  }

  /**
   * Waits until the step editor has closed. The fee is also asked for in a pause between two digits, where an alert
   * would take the keyboard away for a half-typed sum.
   */
  async #editorClosed(): Promise<void> {
    const { modals, modalOpen } = this.#modals;
    if (modals.length) await this.#here(firstValueFrom(modalOpen.pipe(filter((isOpen) => !isOpen))));
  }

  /** Shows the same failure only once, so that typing without a network doesn't raise an alert at every digit. */
  async #tell(failure: unknown): Promise<void> {
    if (this.#isSilent) return;
    const text = failureText(failure);
    if (text === this.#told || (this.#options.quiet && !this.#isTapped)) return;
    this.#told = text;
    await this.#alerts.showFailure(failure, this.#options.button);
  }
}

const shown = (sum: string | undefined): string => formatMoney(sum ?? NaN);

function readFee<Answer extends CommissionAnswer>(answer: Answer | null | undefined): Fee<Answer> {
  // A text in place of a record is the bank's error message.
  if (answer && typeof answer !== 'object') throw answer;
  if (answer?.failed) throw answer.error;
  const value = readSum(answer?.amount);
  // An unreadable fee must not count as zero.
  if (Number.isNaN(value)) throw new Error('The commission is no number');
  return { ...answer, amount: toDecimals(Math.max(0, value), 2) } as Fee<Answer>;
}
