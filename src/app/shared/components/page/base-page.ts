import { Directive, inject } from '@angular/core';
import { PageLeave } from './page-leave';

/** Base of the page classes. */
@Directive({ hostDirectives: [PageLeave] })
export abstract class BasePage {
  readonly #leave = inject(PageLeave, { self: true });

  /** Off: the customer's own steps back stop here. */
  get pageCanLeave(): boolean {
    return this.#leave.allowed;
  }

  setPageCanLeave(canLeave: boolean): void {
    this.#leave.allowed = canLeave;
  }
}
