import { Component, computed, forwardRef } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import type { FieldConfig } from '@app/dynamic-forms/field-config.types';
import { DynamicFormInputComponent, inputImports } from '../input/dynamic-form-input.component';
import { fieldTitle } from '../input/field-title';

/** A plainer text input, for a date without a calendar: every key passes, and its hint stays. */
@Component({
  selector: 'app-form-datepicker',
  imports: [inputImports],
  templateUrl: '../input/dynamic-form-input.component.html',
  styleUrl: '../input/dynamic-form-input.component.css',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormDatepickerComponent), multi: true }],
})
export class FormDatepickerComponent extends DynamicFormInputComponent {
  protected override readonly component = computed((): FieldConfig['component'] => ({
    ...this.config().component,
    titlePrefix: undefined,
    tooltip: undefined,
  }));
  protected override readonly mask = computed((): FieldConfig['mask'] => ({
    ...this.config().mask,
    decimalSymbol: undefined,
  }));
  protected override readonly title = computed(() => fieldTitle({ ...this.config(), component: this.component() }));
  protected override readonly hintText = computed(() => this.hint()?.text ?? '');

  override writeValue(value: unknown): void {
    this.value.set(this.conform(value));
  }

  protected override handleKeyDown(event: KeyboardEvent): void {
    this.handleEnterKey(event);
  }
}
