import { computed, inject, Injectable, signal } from '@angular/core';
import { visiblePages } from '../navigation/covered';
import { marked } from '../navigation/marks';
import { NavigationService } from '../navigation/navigation.service';

/** Work that begins later after a tap, or after earlier work, was not asked for by the tap. */
const tapToWorkMs = 1000;

const nextPageOpensMs = 100;

const button = marked('button');

/** Lets the button that was tapped show that the app is at work. */
@Injectable({ providedIn: 'root' })
export class AtWork {
  readonly #navigation = inject(NavigationService);
  readonly #isOn = signal(false);
  readonly #tapped = signal<Element | null>(null);
  #works = false;
  #latest = -Infinity;
  #switchOff?: ReturnType<typeof setTimeout>;

  /** From the first request of a tap to the last, also while the customer is asked for a code in between. */
  readonly isOn = this.#isOn.asReadonly();
  /** The button that was tapped for it, if it was one. */
  readonly button = computed(() => (this.#isOn() ? this.#tapped() : null));

  constructor() {
    const options = { capture: true };
    document.addEventListener(
      'click',
      ({ target }) => {
        const tapped = target as Element;
        // The answer to a question belongs to the tap that led to it.
        if (tapped.closest('ion-alert')) this.#follow(this.#tapped());
        else this.#follow(tapped.closest(button) ?? buttonBelow(tapped));
      },
      options,
    );
    document.addEventListener(
      'keydown',
      ({ key, target }) => {
        // Enter in a field does what the first button of its page does.
        const field = target as Element;
        if (key === 'Enter' && field.matches('input'))
          this.#follow(field.closest('.ion-page')?.querySelector(button) ?? buttonBelow(field));
      },
      options,
    );
  }

  begin(): void {
    clearTimeout(this.#switchOff);
    if (!this.#isOn() && performance.now() - this.#latest > tapToWorkMs) this.#tapped.set(null);
    this.#works = true;
    this.#isOn.set(true);
  }

  /** Where the work leads to another page, the spinner stays until that has come: the caption would only flash. */
  end(): void {
    if (!this.#works) return;
    this.#works = false;
    this.#latest = performance.now();
    const switchOff = (): void => {
      if (this.#navigation.isMoving()) this.#switchOff = setTimeout(switchOff, nextPageOpensMs);
      else this.#isOn.set(false);
    };
    this.#switchOff = setTimeout(switchOff, nextPageOpensMs);
  }

  #follow(button: Element | null = null): void {
    if (this.#works) return;
    clearTimeout(this.#switchOff);
    this.#isOn.set(false);
    this.#latest = performance.now();
    this.#tapped.set(button);
  }
}

/** What is entered in a window belongs to the form below it. */
const buttonBelow = (element: Element): Element | null =>
  element.closest('ion-modal') && document.querySelector(`${visiblePages} ${marked('form-buttons')} ${button}`);
