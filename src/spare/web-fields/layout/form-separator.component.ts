import { Component } from '@angular/core';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';

@Component({
  selector: 'app-form-separator',
  template: '<hr />',
  styles: `
    hr {
      height: 2px;
      margin: 0;
      border: 0;
      background: var(--app-line);
    }
  `,
})
export class FormSeparatorComponent extends BaseFieldComponent {}
