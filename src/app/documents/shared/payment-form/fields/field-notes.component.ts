import { Component, input } from '@angular/core';
import { unbrokenNumbers } from '@app/core/utils/text';

let notes = 0;

/** What stands below a line: how to fill it in, and what is wrong with it. */
@Component({
  selector: 'app-field-notes',
  template: `
    @if (tip(); as text) {
      <p [class.error]="tipIsError()">{{ unbroken(text) }}</p>
    }
    @if (error(); as text) {
      <p class="error" role="alert">{{ unbroken(text) }}</p>
    }
  `,
  host: { '[id]': 'id' },
  styles: `
    :host {
      display: block;
    }
    p {
      margin: 8px 0 0;
      color: var(--app-ink-2);
      font: var(--app-type-note);
      white-space: pre-line;
      overflow-wrap: anywhere;
    }
    .error {
      color: var(--app-red);
    }
  `,
})
export class FieldNotesComponent {
  /** The id by which the input refers to these notes. */
  readonly id = `field-notes-${++notes}`;
  readonly tip = input<string>();
  readonly error = input<string>();
  readonly tipIsError = input(false);

  protected readonly unbroken = unbrokenNumbers;
}
