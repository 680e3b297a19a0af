import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { UserDataService } from '@app/core/customer/user-data.service';
import type { BankRecord } from '@app/core/customer/user-data.types';
import type { PaymentFormOption } from '@app/documents/payment-form.types';
import { type OptionValue, optionsOf } from '../options';
import { FieldNotesComponent } from './field-notes.component';
import { beginsWith, cleaned, maskOf, masked } from './field-text';
import { ModalFieldBase } from './modal-field-base';
import { OptionListComponent, type OptionRow } from './option-list.component';
import { EditorLineComponent } from './editor-line.component';

const shownAtOnce = 15;
const shortestSearch = 3;

/**
 * The latest search for each control. Its answer still counts when the step has been left meanwhile, but not when the
 * customer is back and has typed something else.
 */
const searches = new WeakMap<AbstractControl, object>();

/**
 * A value out of a long list, found by typing: the field's own options, or ("bik") the bank's directory of banks. Typing
 * alone never fills the field: it takes a tap, or a text that is exactly the one value left.
 */
@Component({
  selector: 'app-modal-list',
  imports: [FieldNotesComponent, OptionListComponent, EditorLineComponent],
  template: `
    @let field = this.field();
    <app-editor-line
      [label]="field.title()"
      [text]="value()"
      [disabled]="isDisabled()"
      [locked]="field.fakeDsbl()"
      [invalid]="invalid()"
      [mask]="mask()"
      [keypad]="field.numberKeyboard && !bikmode() ? 'digits' : 'text'"
      [maxLength]="field.maxLength()"
      (typed)="type($event)"
      (entered)="setFocus(true)"
      (left)="setFocus(false, $event)"
    />
    <app-option-list
      [oneLine]="true"
      [mayBeEmpty]="true"
      [options]="selectionOptions()"
      [rowOf]="rowOf"
      (pick)="setValue($event.value!)"
    >
      @if (!selectionOptions().length) {
        <app-field-notes [tip]="field.tip() || (bikmode() ? bikTip : undefined)" />
      } @else if (showBikLength()) {
        <p class="more">Показаны первые 15 из {{ bankInfo().length }}</p>
      }
    </app-option-list>
  `,
  styleUrl: './list-field.css',
})
export class ModalListComponent extends ModalFieldBase<string> {
  readonly #users = inject(UserDataService);

  protected readonly bikTip = 'Введите 9 цифр номера БИК или название банка-получателя';
  protected readonly value = signal('');
  protected readonly bikmode = computed(() => this.field().type === 'bik');
  protected readonly mask = computed(() => maskOf(this.field()));
  /** Every bank of the latest search. */
  protected readonly bankInfo = signal<readonly BankRecord[]>([]);
  protected readonly showBikLength = computed(() => this.bankInfo().length > shownAtOnce);
  protected readonly selectionOptions = signal<readonly PaymentFormOption[]>([]);
  protected readonly rowOf = ({ value = '', caption = '' }: PaymentFormOption): OptionRow => ({
    caption,
    note: caption === String(value) ? undefined : masked(String(value), this.field()),
  });
  #search = { text: '', clear: false };
  /** What the form held when the step was left. */
  #left?: { readonly value: unknown };

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => (this.#left = { value: this.control.value }));
  }

  override writeValue(value: unknown): void {
    super.writeValue(value);
    this.value.set(masked(String(value ?? ''), this.field()));
    if (!value) this.#hideBank();
    void this.getSelectionOptions(this.value(), false);
  }

  protected type(text: string): void {
    this.value.set(text);
    void this.getSelectionOptions(text);
  }

  /** With `clear` the field loses its value, since the typed text no longer stands for it. */
  async getSelectionOptions(text: string, clear = true): Promise<void> {
    if (text === this.#search.text && clear === this.#search.clear) return;
    const search = (this.#search = { text, clear });
    searches.set(this.control, search);
    if (clear) this.clearValue();
    if (!this.bikmode()) return this.#offer(this.filterOptions(text));
    if (text.length < shortestSearch) return;
    const banks = await this.#users.getBankBiks(text).catch(() => []);
    if (searches.get(this.control) !== search) return;
    // The form may have been emptied since, or have got another BIK.
    if (this.#left && this.#left.value !== this.control.value) return;
    this.bankInfo.set(banks);
    this.#offer(banks.map(({ bik, name }) => ({ value: bik, caption: name || bik })));
  }

  filterOptions(text: string): readonly PaymentFormOption[] {
    if (!text) return [];
    const typed = cleaned(text, this.field());
    const member = (this.field().filterBy ?? 'value') as keyof PaymentFormOption;
    return optionsOf(this.field()).filter((option) => beginsWith(option[member], typed));
  }

  /** A row was tapped. */
  protected setValue(value: OptionValue): void {
    const key = String(value);
    this.value.set(masked(key, this.field()));
    // The step may be left before the search for this one bank has answered.
    this.addAdditionalBikInfo(key);
    void this.getSelectionOptions(key, false);
    this.change();
    this.focus();
  }

  protected change(): void {
    const value = cleaned(this.value(), this.field());
    if (!this.#left) this.send(value);
    else if (!this.control.value) this.control.setValue(value);
  }

  protected clearValue(): void {
    this.send('');
    this.#hideBank();
  }

  #hideBank(): void {
    if (this.bikmode()) this.field().additionalInfo.set(undefined);
  }

  #offer(options: readonly PaymentFormOption[]): void {
    this.selectionOptions.set(options.slice(0, shownAtOnce));
    this.checkChoicePossibility(options);
  }

  /** The one option left is what was typed: no tap is needed. */
  protected checkChoicePossibility([option, ...others]: readonly PaymentFormOption[]): void {
    if (!option || others.length || option.value !== this.value()) return;
    this.addAdditionalBikInfo(this.value());
    this.change();
  }

  /** Shows under the field which bank it is, and tells the screens. */
  protected addAdditionalBikInfo(bik: string): void {
    const bank = this.bikmode() && this.bankInfo().find((found) => found.bik === bik);
    if (bank) this.#users.showBank(bank, this.field());
  }
}
