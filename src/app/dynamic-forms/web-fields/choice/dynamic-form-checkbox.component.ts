/*
 * Connects a checkbox to Angular forms as a boolean control. Values from the form come in through
 * `writeValue`, and ticks go out through `changeCheckBox`; both meet in the `value` signal that
 * the template shows.
 */
import { Component, forwardRef, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { BaseControlComponent } from '../../engine/base-control.component';
import { TranslatePipe } from '../../engine/translate';

@Component({
  selector: 'app-dynamic-form-checkbox',
  imports: [SvgIconComponent, TranslatePipe],
  template: `
    <label [class.disabled]="locked()">
      <!-- A tick that the form takes back at once is no change to the template, but the browser shows it. -->
      <input
        #box
        type="checkbox"
        [checked]="value()"
        [disabled]="locked()"
        (change)="changeCheckBox(box.checked); box.checked = value()"
      />
      <span class="box"><app-svg-icon icon="check" /></span>
      <span class="text" [class.active]="value()">{{ component().title | translate }}</span>
    </label>
  `,
  styleUrls: [
    '../../../shared/components/form-checkbox/form-checkbox.component.css',
    '../../kit/choice.css',
    './choice-error.css',
  ],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DynamicFormCheckboxComponent), multi: true }],
})
export class DynamicFormCheckboxComponent extends BaseControlComponent<boolean> {
  protected readonly value = signal(false);

  writeValue(value: unknown): void {
    // The text 'false' would be truthy, so it is singled out. Null, undefined and '' give false,
    // and 'true' gives true.
    this.value.set(!!value && value !== 'false');
  }

  protected changeCheckBox(ticked: boolean): void {
    // Set before reporting, because the form may answer at once with `writeValue`. If it refuses a
    // tick, the signal goes true, then false, and the template puts the box back; set afterwards,
    // the tick would overwrite that answer.
    this.value.set(ticked);
    this.reportChange(ticked);
    this.reportTouch();
  }
}
