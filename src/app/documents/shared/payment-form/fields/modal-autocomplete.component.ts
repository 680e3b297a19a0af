import { Component, computed } from '@angular/core';
import { conformToMask, isForeign } from '@app/core/utils/masks';
import { formatClipboardPhone, hasCodeTwice, isRussianCode, withCodeOnce } from '@app/core/utils/phones';
import { folded, removeAllButNumbers, removePhoneChars, removeSpaces } from '@app/core/utils/text';
import type { PaymentFormOption } from '@app/documents/payment-form.types';
import { FieldNotesComponent } from './field-notes.component';
import { beginsWith, cleaned, contains, masked } from './field-text';
import { ModalInvertListComponent } from './modal-invert-list.component';
import { OptionListComponent } from './option-list.component';
import { EditorLineComponent } from './editor-line.component';

interface PhoneSearch {
  readonly text: string;
  /** The customer looks for a name: what he types is no number for the form. */
  readonly byName: boolean;
  readonly fits: (number: string) => boolean;
}

/**
 * A value the customer types, with suggestions below. Phone fields take a number or, from the phone's contacts, a name:
 * only numbers reach the form.
 */
@Component({
  selector: 'app-modal-autocomplete',
  imports: [FieldNotesComponent, OptionListComponent, EditorLineComponent],
  template: `
    @let field = this.field();
    <app-editor-line
      [label]="field.title()"
      [text]="text()"
      [disabled]="isDisabled()"
      [locked]="field.fakeDsbl()"
      [invalid]="invalid()"
      [describedBy]="notes.id"
      [mask]="isTextMask()"
      [keypad]="field.numberKeyboard ? 'digits' : 'text'"
      [maxLength]="field.maxLength()"
      (typed)="type($event)"
      (entered)="setFocus(true)"
      (left)="setFocus(false, $event)"
    />
    <app-field-notes
      #notes
      [tip]="selectionOptions().length ? undefined : field.tip()"
      [error]="tooLong() ?? field.error()"
    />
    <app-option-list
      [mayBeEmpty]="!field.onlyOptions"
      [options]="selectionOptions()"
      [rowOf]="rowOf"
      (pick)="pick($event)"
    />
  `,
  styleUrl: './list-field.css',
})
export class ModalAutocompleteComponent extends ModalInvertListComponent {
  /** The full list that a step may open with has been shown. */
  #opened = false;

  /** While a name or another country's number stands there, the mask is off. */
  protected readonly isTextMask = computed(() => {
    if (!this.#isPhone()) return this.mask();
    const mask = this.#phoneMask();
    return !/^[+\d]/.test(this.text()) || isForeign(this.text(), mask?.mask) ? undefined : mask;
  });
  readonly #isPhone = computed(() => ['phone', 'otherCountryPhone'].includes(this.field().fieldType() ?? ''));
  readonly #code = computed(() => this.field().codeE164() ?? '7');
  readonly #phoneMask = computed(() => {
    const mask = this.mask();
    return mask && { ...mask, code: this.#code(), orName: true };
  });
  /** The number is too long with the code before it, which he may have typed again. */
  protected readonly tooLong = computed(() => {
    const code = `+${this.#code()}`;
    const isTooLong = this.#isPhone() && this.text().startsWith(code) && isForeign(this.text(), this.mask()?.mask);
    return isTooLong ? `Проверьте номер: код ${code} уже указан` : undefined;
  });

  override getSelectionOptions(text: string, send = true): void {
    const field = this.field();
    const isOffered = ({ value }: PaymentFormOption): boolean =>
      field.fieldType() !== 'phone' || !isForeign(String(value), this.mask()?.mask);
    const options = this.options().filter(isOffered);
    if (field.isCustomFilter || !text) {
      this.offer(options);
      if (send) this.send(text ? cleaned(text, field) : null);
      return;
    }
    const typed = cleaned(text, field);
    const phone = this.#phoneSearch(typed);
    this.offer(phone ? this.#contacts(options, phone) : this.#matches(options, typed));
    if (!send) return;
    if (field.onlyOptions) {
      const named = options.find(({ value, caption }) => [value, caption].some((one) => folded(one) === folded(text)));
      this.send(named ? String(named.value) : null);
    } else if (phone?.byName) {
      // The one who is sought isn't the one whose number stood there. As long as he is sought, nothing is missing.
      this.send(null);
      this.control.markAsUntouched();
    } else {
      this.#take(text, false);
    }
  }

  protected override pick({ value = '', onPick }: PaymentFormOption): void {
    const picked = String(value);
    const number = this.#take(picked, true);
    onPick?.();
    const phone = this.#isPhone();
    const key = (one: unknown): string => (phone ? removeAllButNumbers(String(one)) : String(one));
    this.selectionOptions.update((options) => options.filter((one) => key(one.value) === key(this.text())));
    this.focus();
    if (this.field().fieldType() === 'otherCountryPhone') this.selectOption(number);
  }

  protected selectOption(number: string): void {
    this.field().selectOption$?.next(number);
  }

  protected override shownText(value: string): string {
    return value;
  }

  protected override getFormattedValue(option: PaymentFormOption): string | undefined {
    const field = this.field();
    const text = String(option.displayValue ?? option.value ?? '');
    return field.notMaskOptions ? text : masked(text, field);
  }

  #contacts(options: readonly PaymentFormOption[], { text, fits }: PhoneSearch): readonly PaymentFormOption[] {
    const name = removeSpaces(text);
    return options.filter(({ searchText, searchValue = '' }) => contains(searchText, name) || fits(searchValue));
  }

  #matches(options: readonly PaymentFormOption[], typed: string): readonly PaymentFormOption[] {
    const field = this.field();
    if (field.fullListWhenOpen && !this.#opened) {
      this.#opened = true;
      return options;
    }
    const byCode = field.fieldType() === 'otherCountryCode';
    const fits = byCode ? contains : beginsWith;
    return options.filter((one) => fits(byCode ? one.displayValue : one.caption, typed) || fits(one.value, typed));
  }

  /** The text becomes the value, written as the mask wants it. Gives the number as it was understood. */
  #take(text: string, picked: boolean): string {
    const mask = this.mask()?.mask;
    // An open word has gone past the mask, and so has a whole number that comes into the empty line.
    if (!picked && this.tooLong() && hasCodeTwice(text, this.#code())) text = withCodeOnce(text, this.#code());
    const number = mask ? this.#numberOf(text, picked) : text;
    // "+", "+7 (" and numbers of other countries leave the form's value empty.
    let value = isForeign(number, mask) ? '' : mask ? conformToMask(number, mask) : text;
    // Where the bank doesn't tell how long the numbers are, a pasted one has room for its code as well: 15 digits.
    const isFull = this.#isPhone() && removeAllButNumbers(value).length > 14;
    if (mask && isFull && hasCodeTwice(value, this.#code()))
      value = conformToMask(withCodeOnce(value, this.#code()), mask);
    this.text.set(value || text);
    this.send(value ? cleaned(value, this.field()) : null);
    return number;
  }

  #numberOf(text: string, picked: boolean): string {
    const field = this.field();
    if (field.fieldType() === 'phone') return formatClipboardPhone(text);
    if (field.fieldType() !== 'otherCountryPhone') return text;
    const code = this.#code();
    const first = !picked && text.length === 1 && removeAllButNumbers(text);
    const number = first && !first.startsWith(code) ? `+${code}${first}` : text;
    const digits = removeAllButNumbers(number);
    // "+84 91 234 56 78" has eleven digits, too, but is no Russian number.
    const isAsian = code !== '8' && /\+\D*8\D*[0-8]/.test(number);
    if (digits.length !== 11 || !isRussianCode(digits[0]) || isAsian) return number;
    const russianCode = isRussianCode(code) ? code : (field.russianCodeOf?.(digits) ?? digits[0]);
    return `+${russianCode}${digits.slice(1)}`;
  }

  /** Nothing for fields that hold no phone. */
  #phoneSearch(typed: string): PhoneSearch | undefined {
    const field = this.field();
    const byName = !/^\d/.test(removePhoneChars(typed));
    if (field.fieldType() === 'phone') {
      const phone = formatClipboardPhone(typed);
      const whole = phone.startsWith('+');
      const text = whole ? removeAllButNumbers(phone).slice(1) : phone;
      const number = /^[\d()]/.test(text) ? removeAllButNumbers(text) : text;
      return { text, byName: byName && !whole, fits: (other) => other.startsWith(number) };
    }
    if (field.fieldType() === 'otherCountryPhone') {
      const code = this.#code();
      const text = byName ? typed : removeAllButNumbers(typed.length > code.length ? typed : code + typed);
      // The same Russian number is kept as 7… by one person and as 8… by another.
      const russian = isRussianCode(code) && isRussianCode(text[0]);
      const fits = (other: string): boolean =>
        russian ? isRussianCode(other[0]) && other.startsWith(text.slice(1), 1) : other.startsWith(text);
      return { text, byName, fits };
    }
    return undefined;
  }
}
