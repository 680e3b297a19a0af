import { Component, input } from '@angular/core';
import { SafeHtmlDirective } from '@app/shared/pipes/safe-html.directive';

/** A block of formatted text inside a form that the bank describes. It holds no value. */
@Component({
  selector: 'app-info-message-field',
  imports: [SafeHtmlDirective],
  template: `<div [appSafeHtml]="config().infoMessage?.htmlText"></div>`,
  styles: `
    :host {
      display: block;
      padding: 8px 0;
      color: var(--app-ink-2);
      font: var(--app-type-note);
      overflow-wrap: anywhere;
    }
    :host:has(:empty:only-child) {
      padding: 0;
    }
  `,
})
export class InfoMessageFieldComponent {
  /** The field as the form engine describes it. */
  readonly config = input.required<{ readonly infoMessage?: { readonly htmlText?: string } }>();
}

export { InfoMessageFieldComponent as MobileInfoMessageComponent };
