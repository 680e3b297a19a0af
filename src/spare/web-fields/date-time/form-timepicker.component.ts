import { Component, computed, forwardRef, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import type { Keypad } from '@app/shared/components/text-line/text-line.component';
import type { FieldConfig } from '@app/dynamic-forms/field-config.types';
import { DynamicFormInputComponent, inputImports } from '../input/dynamic-form-input.component';
import { timeMask } from './day-and-time';

/** The text input for a time of day. */
@Component({
  selector: 'app-form-timepicker',
  imports: [inputImports],
  templateUrl: '../input/dynamic-form-input.component.html',
  styleUrl: '../input/dynamic-form-input.component.css',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormTimepickerComponent), multi: true }],
})
export class FormTimepickerComponent extends DynamicFormInputComponent {
  protected override readonly mask = computed((): FieldConfig['mask'] => {
    const { mask } = this.config();
    return { ...mask, TextMask: mask.TextMask ?? timeMask };
  });
  protected override readonly hintText = computed(() => this.hint()?.text ?? '');
  protected override readonly keypad = signal<Keypad>('digits');

  /** The form gets the colon, too, whatever the mask says. */
  override registerOnChange(report: (value: string) => void): void {
    super.registerOnChange(() => report(this.value()));
  }

  /** A mask judges each place alone, and would let 29 through. */
  protected override accepts(text: string): boolean {
    return !/^2[4-9]/.test(text) && super.accepts(text);
  }
}
