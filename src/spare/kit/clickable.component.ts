/*
 * Wraps projected content in a native button, so focus and keyboard use come from the browser, and
 * passes its clicks on through one output.
 */
import { Component, output } from '@angular/core';

/** Makes a button of whatever stands inside. */
@Component({
  selector: 'app-clickable',
  template: `<button type="button" (click)="clicked.emit()"><ng-content /></button>`,
  styles: `
    button {
      min-width: var(--app-target);
      min-height: var(--app-target);
      padding: 0;
      background: none;
      color: inherit;
      font: inherit;
    }
  `,
})
export class ClickableComponent {
  readonly clicked = output();
}
