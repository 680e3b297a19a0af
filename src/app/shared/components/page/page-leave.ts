import { Directive } from '@angular/core';

/**
 * Whether the customer's own steps back may take the page away. It lies on every page, where whatever stands on the page
 * finds it: `inject(PageLeave, { optional: true })`. In a modal window there is none.
 */
@Directive()
export class PageLeave {
  allowed = true;
}
