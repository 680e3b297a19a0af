import { Directive, inject } from '@angular/core';
import { PageLeave } from './page-leave';

/** Base of the page classes. */
@Directive({ hostDirectives: [PageLeave] })
export abstract class BasePage {
  readonly #leave = inject(PageLeave, { self: true });

  /** While false, the customer cannot step back from this page. */
  get pageCanLeave(): boolean {
    return this.#leave.allowed;
  }

  setPageCanLeave(canLeave: boolean): void {
    this.#leave.allowed = canLeave;
  }
}
