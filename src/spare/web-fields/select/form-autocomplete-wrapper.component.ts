import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BaseFieldComponent } from '@app/dynamic-forms/engine/base-field.component';
import type { FormEvent } from '@app/dynamic-forms/field-config.types';
import { DynamicFormAutocompleteComponent } from './dynamic-form-autocomplete.component';

@Component({
  selector: 'app-form-autocomplete-wrapper',
  imports: [DynamicFormAutocompleteComponent, ReactiveFormsModule],
  template: `
    <app-dynamic-form-autocomplete
      [config]="config()"
      [formControl]="control()"
      [invalid]="invalid()"
      (emitEvent)="onEvent($event)"
    />
  `,
})
export class FormAutocompleteWrapperComponent extends BaseFieldComponent {
  protected onEvent(event: FormEvent): void {
    this.emitEvent(event);
    const control = this.control();
    if (event.data) {
      this.config().hint.set({ text: 'Not from options', type: 'error' });
      control.setErrors({ incorrect: true });
    } else if (event.eventType !== 'enter-key' && control.hasError('incorrect')) {
      // Clears only this error and keeps the validators'. Not on Enter, which follows the blur that has just set it.
      control.setErrors(control.validator?.(control) ?? null);
    }
  }
}
