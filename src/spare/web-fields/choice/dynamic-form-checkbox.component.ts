import { Component, forwardRef, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { CheckboxComponent } from '../../kit/checkbox.component';
import { BaseControlComponent } from '../base-control.component';

@Component({
  selector: 'app-dynamic-form-checkbox',
  imports: [CheckboxComponent],
  template: `
    <app-checkbox
      [label]="component().title"
      [chosen]="value()"
      [disabled]="locked()"
      (checkboxChange)="changeCheckBox($event)"
    />
  `,
  styleUrl: './choice-error.css',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DynamicFormCheckboxComponent), multi: true }],
})
export class DynamicFormCheckboxComponent extends BaseControlComponent<boolean> {
  protected readonly value = signal(false);

  writeValue(value: unknown): void {
    this.value.set(!!value && value !== 'false');
  }

  protected changeCheckBox(ticked: boolean): void {
    this.value.set(ticked);
    this.reportChange(ticked);
    this.reportTouch();
  }
}
