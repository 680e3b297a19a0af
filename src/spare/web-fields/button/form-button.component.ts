import { Component } from '@angular/core';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import { TranslatePipe } from '../../kit/translate';

/** Holds no value: it tells the form of a tap. */
@Component({
  selector: 'app-form-button',
  imports: [TranslatePipe],
  template: `
    <button
      type="button"
      class="panel-form__button"
      [class]="visual().cssClass()"
      [disabled]="locked()"
      (click)="emitEvent({ eventType: 'button-click', fieldName: field().name })"
    >
      {{ component().title | translate }}
    </button>
  `,
  // The cell around it has the same classes, and has narrowed for "half-inline" and "three-inline" already.
  styles: `
    :host {
      display: block;
    }
    :host(.short) {
      width: 50%;
    }
    :host(.email) {
      margin-bottom: 16px;
    }
    button {
      width: 100%;
      min-height: 48px;
      padding: 0 16px;
      border: 0;
      border-radius: var(--app-radius-pill);
      background: var(--app-button-shade), var(--app-green);
      color: #fff;
      font: var(--app-type-title);
    }
    button:disabled {
      opacity: 0.4;
    }
    .small,
    .small-bordered {
      min-height: 36px;
      font: var(--app-type-tab);
    }
    .bordered,
    .email,
    .last-email {
      min-height: 56px;
    }
    .bordered,
    .small-bordered {
      border: 1px solid var(--app-green);
      background: none;
      color: var(--app-green-text);
    }
  `,
  host: { '[class]': 'visual().cssClass()' },
})
export class FormButtonComponent extends BaseFieldComponent {}
