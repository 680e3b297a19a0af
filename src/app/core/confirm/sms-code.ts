import { incomingSms$ } from '@app/platform/sms';
import { BehaviorSubject, combineLatest, distinctUntilChanged, filter, fromEvent, map, startWith } from 'rxjs';
import { findCode } from './find-code';

/** The code of the last SMS, until `stop`. It fills the prompt, whether the SMS comes before the prompt or after. */
export class SmsCode {
  readonly #code$ = new BehaviorSubject('');

  readonly #watching = incomingSms$.subscribe({
    next: (text) => this.#code$.next(findCode(text) ?? this.#code$.value),
    error: () => console.debug('sms watching start failed'),
  });

  constructor() {
    this.#watching.add(
      combineLatest([this.#code$, promptInput$]).subscribe(([code, input]) => {
        if (code) fill(input, code);
      }),
    );
  }

  get isKnown(): boolean {
    return !!this.#code$.value;
  }

  /** Returns the code and forgets it, so that it never fills the next prompt. */
  take(): string {
    const code = this.#code$.value;
    this.#code$.next('');
    return code;
  }

  stop(): void {
    this.#watching.unsubscribe();
  }
}

function fill(input: HTMLInputElement, code: string): void {
  input.value = code;
  input.dispatchEvent(new Event('input', { bubbles: true }));
  // Digits that the customer is typing right now must not be appended to the code. His next edit lifts the limit.
  input.maxLength = code.length;
  input.addEventListener('input', () => input.removeAttribute('maxlength'), { once: true });
}

const promptInput$ = fromEvent(window, 'ionAlertDidPresent').pipe(
  startWith(undefined),
  map(() => document.querySelector<HTMLInputElement>('ion-alert input')),
  filter((input) => input !== null),
  distinctUntilChanged(),
);
