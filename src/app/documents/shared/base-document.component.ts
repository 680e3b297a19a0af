import { Directive, inject } from '@angular/core';
import { PageLeave } from '@app/shared/components/page/page-leave';

/** Base of the components that send documents. */
@Directive()
export abstract class BaseDocumentComponent {
  readonly #page = inject(PageLeave, { optional: true });

  /** Sets whether the customer may step back from the page that holds this component. */
  setPageCanLeave(canLeave: boolean): void {
    if (this.#page) this.#page.allowed = canLeave;
  }
}
