import { Component, forwardRef, input, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { IonToggle } from './ion-toggle.component';
import { ValueAccessor } from '../value-accessor';

/** An on/off switch without text. */
@Component({
  selector: 'app-form-toggle',
  imports: [IonToggle],
  template: `
    <ion-toggle
      [attr.aria-label]="label()"
      [checked]="value()"
      [disabled]="isDisabled()"
      (ionChange)="change($event.target)"
    />
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormToggleComponent), multi: true }],
})
export class FormToggleComponent extends ValueAccessor<boolean> {
  /** What the switch is for, told to screen readers. */
  readonly label = input<string>();

  protected readonly value = signal(false);
  protected readonly isDisabled = this.disabledByForm;

  writeValue(value: unknown): void {
    this.value.set(!!value);
  }

  protected change(toggle: HTMLIonToggleElement): void {
    this.onChange(toggle.checked);
    // The form may have refused the change.
    toggle.checked = this.value();
  }

  protected onChange(value: boolean): void {
    this.value.set(value);
    this.reportTouch();
    this.reportChange(value);
  }
}
