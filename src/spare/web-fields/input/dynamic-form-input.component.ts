import {
  booleanAttribute,
  Component,
  computed,
  forwardRef,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { conformToMask, stripMask } from '@app/core/utils/masks';
import { removeSpaces } from '@app/core/utils/text';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { type Keypad, TextLineComponent } from '@app/shared/components/text-line/text-line.component';
import { HelpIconComponent } from '../../kit/help-icon.component';
import { translate } from '../../kit/translate';
import { BaseControlComponent } from '../base-control.component';
import { fieldTitle, showsTitle } from './field-title';

/** Keys that no filter blocks. Without Tab the keyboard could never leave the field. */
const specKeys = ['Backspace', 'Delete', 'Del', 'ArrowLeft', 'Left', 'ArrowRight', 'Right', 'Tab'];

/** The types of input in which a mask can move the caret. */
const maskableTypes = ['text', 'tel', 'password', 'search', 'url'];

const filterValue = (text: string, filter: RegExp | string): string => text.match(filter)?.join('') ?? '';

/** For the controls that share the template. */
export const inputImports = [HelpIconComponent, SvgIconComponent, TextLineComponent];

let count = 0;

/** The text input of the web fields. */
@Component({
  selector: 'app-dynamic-form-input',
  imports: [inputImports],
  templateUrl: './dynamic-form-input.component.html',
  styleUrl: './dynamic-form-input.component.css',
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DynamicFormInputComponent), multi: true }],
  host: { '[class]': 'visual().cssClass()' },
})
export class DynamicFormInputComponent extends BaseControlComponent<string> {
  /** What it shows where no form writes into it. */
  readonly text = input<unknown>();
  /** A fixed value: it can't be edited, but isn't greyed out. */
  readonly readonly = input(false, { transform: booleanAttribute });
  /** It grows with its text. */
  readonly multiline = input(false, { transform: booleanAttribute });

  readonly focusChange = output<boolean>();

  private readonly line = viewChild(TextLineComponent);
  private readonly element = computed(() => this.line()?.element()?.nativeElement);
  protected readonly id = `dynamic-input-${++count}`;
  protected readonly mask = computed(() => this.config().mask);
  protected readonly value = linkedSignal({
    source: this.text,
    computation: (text) => untracked(() => this.conform(text)),
  });
  protected readonly focused = signal(false);
  protected readonly isDisabled = computed(() => this.locked() || this.readonly());

  protected readonly title = computed(() => fieldTitle(this.config()));
  protected readonly showsTitle = computed(() => showsTitle(this.config()));
  protected readonly placeholder = computed(() => translate(this.component().placeholder));
  protected readonly hint = computed(() => this.config().hint());
  protected readonly hintText = computed(() => translate(this.hint()?.text));
  protected readonly toolCount = computed(
    () => [this.visual().close(), this.component().tooltip, this.visual().icon].filter(Boolean).length,
  );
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
    this.element()?.focus();
  }

  protected change(text: string): void {
    if (!this.accepts(text)) return this.takeBack(text);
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
    const element = event.target as HTMLInputElement;
    // In the Russian layout the comma's key types a letter, so the key's code counts, too. A comma that replaces
    // selected text is left to the mask.
    const isComma = event.key === ',' || event.code === 'Comma';
    if (isComma && this.mask().type === 'amount' && element.selectionStart === element.selectionEnd) {
      event.preventDefault();
      if (!this.value().includes('.')) this.appendPoint(element);
    } else if (!this.passesFilter(event)) {
      event.preventDefault();
      event.stopPropagation();
    } else {
      this.handleEnterKey(event);
    }
  }

  protected handleEnterKey({ key, isComposing }: KeyboardEvent): void {
    if (key !== 'Enter' || isComposing) return;
    this.element()?.blur();
    this.report('enter-key');
  }

  /** Checks the length here: the element's own `maxlength` would count what the mask adds. */
  protected accepts(text: string): boolean {
    const { maxlength } = this.component();
    if (!maxlength || !this.lineMask() || !this.value()) return true;
    return this.stripMask(text).length <= Math.max(maxlength, this.length());
  }

  /** The text as the form gets it. */
  protected stripMask(text: string): string {
    const { TextMask, stripMask: strips, decimalSymbol } = this.mask();
    if (!TextMask || !strips) return text;
    return typeof TextMask === 'function' ? removeSpaces(text) : stripMask(text, TextMask, decimalSymbol);
  }

  /** A value that doesn't fit the mask at all is shown as it is, since the form holds it all the same. */
  protected conform(value: unknown): string {
    const text = String(value ?? '');
    const mask = this.mask().TextMask;
    return (value && mask ? conformToMask(text, mask) : '') || text;
  }

  /** Writes the point into the element at once: a quick next digit would otherwise join the whole part. */
  private appendPoint(element: HTMLInputElement): void {
    this.change(this.conform(`${this.value()}.`));
    element.value = this.value();
  }

  /** Undoes refused input at once, before a quick next key joins it. The caret keeps its distance from the end. */
  private takeBack(refused: string): void {
    const element = this.element();
    if (!element) return;
    const caret = Math.max(0, this.value().length - refused.length + (element.selectionEnd ?? refused.length));
    element.value = this.value();
    element.setSelectionRange(caret, caret);
  }

  private passesFilter({ key, ctrlKey, metaKey, altKey }: KeyboardEvent): boolean {
    const { textFilter } = this.config().filter;
    // Ctrl with Alt is AltGr, which types a character.
    const isShortcut = metaKey || (ctrlKey && !altKey);
    return !textFilter || !key || isShortcut || specKeys.includes(key) || !!filterValue(key, textFilter);
  }
}
