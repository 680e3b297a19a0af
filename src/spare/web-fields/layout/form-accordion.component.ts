import { Component } from '@angular/core';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import { TranslatePipe } from '../../kit/translate';

/** The heading of a section of a form. Nothing folds. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'form-accordion',
  imports: [TranslatePipe],
  template: `
    <h2>{{ component().title | translate }}</h2>
    @if (component().subTitle; as subTitle) {
      <p>{{ subTitle | translate }}</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--app-space-1);
      padding-top: var(--app-space-2);
      overflow-wrap: anywhere;
    }
    h2 {
      margin: 0;
      font: var(--app-type-section);
      text-wrap: balance;
    }
    p {
      margin: 0;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
  `,
})
export class FormAccordionComponent extends BaseFieldComponent {}
