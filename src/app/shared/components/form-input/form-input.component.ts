import { booleanAttribute, Component, computed, forwardRef, input, output, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';
import { ValueAccessor } from '../value-accessor';

/** The text field of the app: one line, digits or several lines, with a label that moves up. */
@Component({
  selector: 'app-form-input',
  imports: [SvgIconComponent],
  templateUrl: './form-input.component.html',
  styleUrls: ['./field.css', './form-input.component.css'],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormInputComponent), multi: true }],
})
export class FormInputComponent extends ValueAccessor<string> {
  readonly label = input<string>();
  readonly type = input('text');
  readonly darkmode = input(false, { transform: booleanAttribute });
  readonly readonly = input(false, { transform: booleanAttribute });
  /** Only true shows it. */
  readonly invalid = input<unknown>(false);
  /** A fixed value: ordinary text over a dotted line while the control is disabled. */
  readonly fakeDisabled = input(false, { transform: booleanAttribute });
  readonly textarea = input(false, { transform: booleanAttribute });
  /** Several lines shown as a paragraph. */
  readonly fakedTextarea = input(false, { transform: booleanAttribute });
  /** The digit keyboard. */
  readonly numericMode = input(false, { transform: booleanAttribute });
  readonly TextMask = input<unknown>();
  /** False: a tap reaches the element around the field, which opens an editor of its own. */
  readonly canFocus = input<boolean>();
  /** Colour of a camera icon that scans a bank card into the field. */
  readonly cardScan = input<string>();
  readonly icon = input<string>();

  readonly scanStart = output<void>();

  protected readonly value = signal('');
  protected readonly focused = signal(false);
  protected readonly isDisabled = this.disabledByForm;
  protected readonly raised = computed(() => this.focused() || this.value() !== '');

  writeValue(value: unknown): void {
    this.value.set(value === null || value === undefined ? '' : String(value));
  }

  protected change(event: Event): void {
    this.value.set((event.target as HTMLInputElement).value);
    this.reportTouch();
    this.reportChange(this.value());
  }

  protected setFocus(focused: boolean): void {
    this.focused.set(focused);
    if (!focused) this.reportTouch();
  }

  protected scanCard(event: Event): void {
    event.stopPropagation();
    this.scanStart.emit();
  }
}
