import { Directive } from '@angular/core';

/**
 * Whether the customer may step back from the page. Every page provides one, and its components get it by
 * `inject(PageLeave, { optional: true })`. In a modal window there is none.
 */
@Directive()
export class PageLeave {
  allowed = true;
}
