import { Directive, input, signal } from '@angular/core';
import type { ControlValueAccessor } from '@angular/forms';

/** Base of the controls that a form binds a value to. */
@Directive()
export abstract class ValueAccessor<T> implements ControlValueAccessor {
  /** Id of the text that tells what is wrong. */
  readonly describedBy = input<string | null>();

  protected readonly disabledByForm = signal(false);
  protected reportChange: (value: T) => void = () => undefined;
  protected reportTouch: () => void = () => undefined;

  abstract writeValue(value: unknown): void;

  registerOnChange(report: (value: T) => void): void {
    this.reportChange = report;
  }

  registerOnTouched(report: () => void): void {
    this.reportTouch = report;
  }

  setDisabledState(disabled: boolean): void {
    this.disabledByForm.set(disabled);
  }
}
