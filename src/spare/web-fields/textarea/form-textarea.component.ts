/*
 * Binds a multi-line text box to an Angular form control. A value from the form enters through
 * `writeValue` and ends in the `value` signal, while typed text goes to the same signal and then
 * on to the form. Focus and blur share one path, which updates the frame, the control and the
 * listeners.
 */
import { Component, forwardRef, output, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { TextLineComponent } from '@app/shared/components/text-line/text-line.component';
import { TranslatePipe } from '../../kit/translate';
import { BaseControlComponent } from '../base-control.component';

let count = 0;

/** A text of any length in a box of one height. */
@Component({
  selector: 'app-form-textarea',
  imports: [TextLineComponent, TranslatePipe],
  template: `
    <div class="field labelled raised" [class.focused]="focused()">
      <label class="label" [for]="id">{{ component().title | translate }}</label>
      <app-text-line
        [multiline]="true"
        [rows]="4"
        [inputId]="id"
        [text]="value()"
        [readonly]="locked()"
        [invalid]="invalid()"
        (typed)="change($event)"
        (entered)="setFocus(true)"
        (left)="setFocus(false)"
      />
    </div>
  `,
  styleUrls: ['../../../app/shared/components/form-input/field.css', '../input/error-frame.css'],
  // The room for the title lies outside the text, or the lines would scroll through it.
  styles: `
    app-text-line {
      --line-padding: 0;

      margin-block: calc(4px + 18 * var(--app-letter-px)) 8px;
    }
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormTextareaComponent), multi: true }],
})
export class FormTextareaComponent extends BaseControlComponent<string> {
  readonly focusChange = output<boolean>();

  /**
   * The counter belongs to the module, so two areas on a page get different ids, such as
   * `form-textarea-1` and `form-textarea-2`, and each label points at its own box.
   */
  protected readonly id = `form-textarea-${++count}`;
  protected readonly value = signal('');
  protected readonly focused = signal(false);

  writeValue(value: unknown): void {
    // A reset control writes null, which has to become an empty text and not the word `null`.
    // Nothing is reported back, since the form holds this value already.
    this.value.set(String(value ?? ''));
  }

  protected change(text: string): void {
    this.value.set(text);
    this.reportTouch();
    this.reportChange(text);
  }

  protected setFocus(focused: boolean): void {
    this.focused.set(focused);
    // Gaining focus counts as a touch too, so the control is touched before the customer leaves
    // the box.
    this.reportTouch();
    this.focusChange.emit(focused);
    this.report(focused ? 'focus' : 'blur');
  }
}
