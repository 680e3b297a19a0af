import { booleanAttribute, Component, computed, forwardRef, input, linkedSignal, output, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { conformToMask, type TextMask } from '@app/core/utils/masks';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';
import { type Keypad, longestText, TextLineComponent } from '../text-line/text-line.component';
import { ValueAccessor } from '../value-accessor';

let count = 0;

/** The text field of the app: one line, digits or several lines, with a label that moves up. */
@Component({
  selector: 'app-form-input',
  imports: [SvgIconComponent, TextLineComponent],
  templateUrl: './form-input.component.html',
  styleUrls: ['./field.css', './form-input.component.css'],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => FormInputComponent), multi: true }],
})
export class FormInputComponent extends ValueAccessor<string> {
  readonly label = input<string | null>();
  readonly type = input<string | null>('text');
  readonly darkmode = input(false, { transform: booleanAttribute });
  readonly readonly = input(false, { transform: booleanAttribute });
  /** Only the value `true` marks the field as invalid. */
  readonly invalid = input<unknown>(false);
  /** A fixed value: ordinary text over a dotted line while the control is disabled. */
  readonly fakeDisabled = input(false, { transform: booleanAttribute });
  readonly textarea = input(false, { transform: booleanAttribute });
  /** Several lines shown as a paragraph. */
  readonly fakedTextarea = input(false, { transform: booleanAttribute });
  /** The digit keyboard. */
  readonly numericMode = input(false, { transform: booleanAttribute });
  /** The keyboard to show, such as "decimal" for sums. */
  readonly keypad = input<Keypad>('text');
  readonly TextMask = input<TextMask | false | null>();
  /** False: a tap reaches the element around the field, which opens an editor of its own. */
  readonly canFocus = input<boolean | null>();
  /** Colour of a camera icon that scans a bank card into the field. */
  readonly cardScan = input<string | null>();
  readonly icon = input<string | null>();

  readonly scanStart = output<void>();

  protected readonly id = `form-input-${++count}`;
  protected readonly focused = signal(false);
  protected readonly isDisabled = this.disabledByForm;
  protected readonly value = linkedSignal<TextMask | false | null | undefined, string>({
    source: this.TextMask,
    computation: (_mask, previous) => this.#conform(previous?.value ?? ''),
  });
  protected readonly longestText = longestText;
  protected readonly counts = computed(() => this.textarea() && !this.numericMode() && !this.#isFixed());
  readonly #isFixed = computed(
    () => this.fakedTextarea() || this.readonly() || this.isDisabled() || this.canFocus() === false,
  );
  /** The last text that was pasted didn't fit. */
  protected readonly wasCut = signal(false);
  protected readonly raised = computed(() => this.focused() || this.value() !== '');

  writeValue(value: unknown): void {
    this.value.set(this.#conform(value === null || value === undefined ? '' : String(value)));
  }

  protected change(text: string): void {
    this.value.set(text);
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

  #conform(text: string): string {
    const mask = this.TextMask() || null;
    return text && mask?.mask && !this.textarea() ? conformToMask(text, mask.mask, mask.guide) : text;
  }
}
