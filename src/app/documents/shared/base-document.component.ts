import { Directive, inject } from '@angular/core';
import { PageLeave } from '@app/shared/components/page/page-leave';

/** Base of the components that send documents. */
@Directive()
export abstract class BaseDocumentComponent {
  readonly #page = inject(PageLeave, { optional: true });

  /** Whether the customer's own steps back may leave the page around. */
  setPageCanLeave(canLeave: boolean): void {
    if (this.#page) this.#page.allowed = canLeave;
  }
}
