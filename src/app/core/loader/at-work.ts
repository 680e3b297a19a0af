import { computed, inject, Injectable, signal } from '@angular/core';
import { visiblePages } from '../navigation/covered';
import { PageChange } from '../navigation/page-change';

/** In ms: work that begins later than this after a tap, or after earlier work, was not asked for by that tap. */
const belated = 1000;

/** In ms: so soon after its work a page opens the next one. */
const pause = 100;

/** Lets the button that was tapped show that the app is at work. */
@Injectable({ providedIn: 'root' })
export class AtWork {
  readonly #pageChange = inject(PageChange);
  readonly #isOn = signal(false);
  readonly #tapped = signal<Element | null>(null);
  #works = false;
  #latest = -Infinity;
  #rest?: ReturnType<typeof setTimeout>;

  /** From the first request of a tap to the last, also while the customer is asked for a code in between. */
  readonly isOn = this.#isOn.asReadonly();
  /** The `app-button` that was tapped for it, if it was one. */
  readonly button = computed(() => (this.#isOn() ? this.#tapped() : null));

  constructor() {
    const options = { capture: true };
    document.addEventListener(
      'click',
      ({ target }) => {
        const tapped = target as Element;
        // The answer to a question belongs to the tap that led to it.
        if (tapped.closest('ion-alert')) this.#follow(this.#tapped());
        else this.#follow(tapped.closest('app-button') ?? buttonBelow(tapped));
      },
      options,
    );
    document.addEventListener(
      'keydown',
      ({ key, target }) => {
        // Enter in a field does what the first button of its page does.
        const field = target as Element;
        if (key === 'Enter' && field.matches('input'))
          this.#follow(field.closest('.ion-page')?.querySelector('app-button') ?? buttonBelow(field));
      },
      options,
    );
  }

  begin(): void {
    clearTimeout(this.#rest);
    if (!this.#isOn() && performance.now() - this.#latest > belated) this.#tapped.set(null);
    this.#works = true;
    this.#isOn.set(true);
  }

  /** Where the work leads to another page, the spinner stays until that has come: the caption would only flash. */
  end(): void {
    if (!this.#works) return;
    this.#works = false;
    this.#latest = performance.now();
    const rest = (): void => {
      if (this.#pageChange.isUnderWay()) this.#rest = setTimeout(rest, pause);
      else this.#isOn.set(false);
    };
    this.#rest = setTimeout(rest, pause);
  }

  #follow(button: Element | null = null): void {
    if (this.#works) return;
    clearTimeout(this.#rest);
    this.#isOn.set(false);
    this.#latest = performance.now();
    this.#tapped.set(button);
  }
}

/** What is entered in a window belongs to the form below it. */
const buttonBelow = (element: Element): Element | null =>
  element.closest('ion-modal') && document.querySelector(`${visiblePages} app-button-block footer app-button`);
