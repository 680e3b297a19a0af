import {
  booleanAttribute,
  Component,
  computed,
  forwardRef,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { conformToMask, stripMask } from '@app/core/utils/masks';
import { removeSpaces } from '@app/core/utils/text';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { type Keypad, TextLineComponent } from '@app/shared/components/text-line/text-line.component';
import { BaseControlComponent } from '../../engine/base-control.component';
import { translate } from '../../engine/translate';
import { HelpIconComponent } from '../../kit/help-icon.component';
import { fieldTitle, showsTitle } from './field-title';

/** What no filter holds back. Without Tab the keyboard could never leave the field. */
const specKeys = ['Backspace', 'Delete', 'Del', 'ArrowLeft', 'Left', 'ArrowRight', 'Right', 'Tab'];

/** The types of input in which a mask can move the caret. */
const maskableTypes = ['text', 'tel', 'password', 'search', 'url'];

/** For the controls that share the template. */
export const inputImports = [HelpIconComponent, SvgIconComponent, TextLineComponent];

let count = 0;

/** The text input of the web fields. */
@Component({
  selector: 'app-dynamic-form-input',
  imports: [inputImports],
  templateUrl: './dynamic-form-input.component.html',
  styleUrls: [
    '../../../shared/components/form-input/field.css',
    './error-frame.css',
    './dynamic-form-input.component.css',
  ],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DynamicFormInputComponent), multi: true }],
  host: { '[class]': 'visual().cssClass ?? ""' },
})
export class DynamicFormInputComponent extends BaseControlComponent<string> {
  /** What it shows where no form writes into it. */
  readonly text = input<unknown>();
  /** A fixed value: it can't be edited, but isn't greyed out. */
  readonly readonly = input(false, { transform: booleanAttribute });
  /** It grows with its text. */
  readonly multiline = input(false, { transform: booleanAttribute });
  /** Adds the mark of a wrong value to the error colour, and tells screen readers. */
  readonly invalid = input(false);

  readonly focusChange = output<boolean>();

  protected readonly line = viewChild(TextLineComponent);
  protected readonly id = `dynamic-input-${++count}`;
  protected readonly mask = computed(() => this.config().mask);
  protected readonly value = linkedSignal({ source: this.text, computation: (text) => this.conform(text) });
  protected readonly focused = signal(false);
  protected readonly isDisabled = computed(() => this.locked() || this.readonly());

  protected readonly title = computed(() => fieldTitle(this.config()));
  protected readonly showsTitle = computed(() => showsTitle(this.config()));
  protected readonly placeholder = computed(() => translate(this.component().placeholder));
  protected readonly hint = computed(() => this.config().hint());
  protected readonly hintText = computed(() => translate(this.hint()?.text));
  protected readonly length = computed(() => this.stripMask(this.value()).length);

  protected readonly lineMask = computed(() => {
    const mask = this.mask().TextMask;
    return mask ? { mask } : null;
  });
  protected readonly inputType = computed(() => {
    const type = this.component().inputType ?? 'text';
    return !this.lineMask() || maskableTypes.includes(type) ? type : 'text';
  });
  protected readonly keypad = computed<Keypad>(() =>
    this.mask().type === 'amount' || this.component().inputType === 'number' ? 'decimal' : 'text',
  );

  writeValue(value: unknown): void {
    if (this.hint()?.type === 'error') this.config().hint.set(undefined);
    this.value.set(this.conform(value));
  }

  focus(): void {
    this.line()?.element()?.nativeElement.focus();
  }

  protected change(text: string): void {
    if (this.overflows(text)) return;
    this.value.set(text);
    this.reportTouch();
    this.reportChange(this.stripMask(text));
  }

  protected resetInput(): void {
    this.change('');
    this.report('resetInput');
  }

  protected setFocus(focused: boolean): void {
    this.focused.set(focused);
    this.reportTouch();
    this.focusChange.emit(focused);
    this.report(focused ? 'focus' : 'blur');
  }

  protected handleKeyDown(event: KeyboardEvent): void {
    if (event.key === ',' && this.mask().type === 'amount') {
      event.preventDefault();
      if (!this.value().includes('.')) this.appendPoint(event.target as HTMLInputElement);
    } else if (!this.passesFilter(event)) {
      event.preventDefault();
      event.stopPropagation();
    } else if (event.key === 'Enter' && !event.isComposing) {
      this.line()?.element()?.nativeElement.blur();
      this.report('enter-key');
    }
  }

  /** The text as the form gets it. */
  protected stripMask(text: string): string {
    const { TextMask, stripMask: strips, decimalSymbol } = this.mask();
    if (!TextMask || !strips) return text;
    return typeof TextMask === 'function' ? removeSpaces(text) : stripMask(text, TextMask, decimalSymbol);
  }

  /** What the mask makes nothing of is shown as it is: the form holds it all the same. */
  protected conform(value: unknown): string {
    const text = String(value ?? '');
    const mask = this.mask().TextMask;
    return (value && mask ? conformToMask(text, mask) : '') || text;
  }

  /** The element gets it at once: a quick next digit would otherwise join the whole part. */
  private appendPoint(element: HTMLInputElement): void {
    this.change(this.conform(`${this.value()}.`));
    element.value = this.value();
  }

  /** The element's own limit would count what the mask adds. */
  private overflows(text: string): boolean {
    const { maxlength } = this.component();
    if (!maxlength || !this.lineMask() || !this.value()) return false;
    return this.stripMask(text).length > Math.max(maxlength, this.length());
  }

  private passesFilter({ key, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean {
    const { textFilter } = this.config().filter;
    // Ctrl with Alt is AltGr, which types a character.
    const isShortcut = metaKey || (ctrlKey && !altKey);
    return !textFilter || !key || isShortcut || specKeys.includes(key) || !!key.match(textFilter)?.join('');
  }
}
