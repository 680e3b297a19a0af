import { Component, computed, effect, signal, untracked } from '@angular/core';
import { folded } from '@app/core/utils/text';
import type { PaymentFormOption } from '@app/documents/payment-form.types';
import { type OptionValue, optionsOf } from '../options';
import { beginsWith, cleaned, contains, maskOf, masked } from './field-text';
import { ModalFieldBase } from './modal-field-base';
import { OptionListComponent, type OptionRow } from './option-list.component';
import { EditorLineComponent } from './editor-line.component';

/**
 * An option found by its caption: the line shows and searches what the customer reads, the form holds the option's value.
 * The kind with virtual scroll offers every match, for lists of all banks.
 */
@Component({
  selector: 'app-modal-invert-list',
  imports: [OptionListComponent, EditorLineComponent],
  template: `
    @let field = this.field();
    <app-editor-line
      [label]="field.title()"
      [text]="text()"
      [disabled]="isDisabled()"
      [locked]="field.fakeDsbl()"
      [invalid]="invalid()"
      [mask]="mask()"
      [keypad]="field.numberKeyboard ? 'digits' : 'text'"
      [maxLength]="field.maxLength()"
      (typed)="type($event)"
      (entered)="setFocus(true)"
      (left)="setFocus(false, $event)"
    />
    <app-option-list [options]="selectionOptions()" [rowOf]="rowOf" (pick)="pick($event)" />
  `,
  styleUrl: './list-field.css',
})
export class ModalInvertListComponent extends ModalFieldBase<string | null> {
  /** What stands in the line. */
  protected readonly text = signal('');
  protected readonly mask = computed(() => maskOf(this.field()));
  protected readonly options = computed(() => optionsOf(this.field()));
  protected readonly selectionOptions = signal<readonly PaymentFormOption[]>([]);
  protected readonly rowOf = (option: PaymentFormOption): OptionRow => ({
    caption: option.caption ?? '',
    note: option.caption === String(option.displayValue ?? option.value) ? undefined : this.getFormattedValue(option),
  });
  /** The chosen option's value. */
  #value: OptionValue | null = null;
  /** The text typed since the value came or was picked. */
  #typed?: string;
  #offered?: readonly PaymentFormOption[];

  constructor() {
    super();
    // Options that come, or change, while the step is shown.
    effect(() => {
      if (this.options() !== this.#offered) untracked(() => this.#optionsCame());
    });
  }

  override writeValue(value: unknown): void {
    super.writeValue(value);
    const text = masked(String(value ?? ''), this.field());
    this.#value = text || null;
    this.#typed = undefined;
    this.text.set(this.shownText(text));
    this.getSelectionOptions(text, false);
  }

  protected type(text: string): void {
    this.#typed = text;
    this.text.set(text);
    this.getSelectionOptions(text);
  }

  /** Offers the options that fit the text. With `send` a single match is chosen and written to the form. */
  getSelectionOptions(text: string, send = true): void {
    const field = this.field();
    const options = this.options();
    if (field.isCustomFilter) {
      this.offer(options);
    } else {
      const typed = cleaned(text, field);
      const fits = field.noValueStringForItem ? contains : beginsWith;
      const matches = text
        ? options.filter(({ caption, value }) => fits(caption, typed) || fits(value, typed))
        : options;
      this.offer(field.type === 'invert-list' ? matches.slice(0, field.listLength || 15) : matches);
      // The one that was chosen before isn't meant any more.
      if (send) this.#value = text ? (this.#meant(matches, typed)?.value ?? null) : null;
    }
    if (send) this.change();
  }

  /** The only option that fits; of several the one whose whole name stands there. */
  #meant(matches: readonly PaymentFormOption[], typed: string): PaymentFormOption | undefined {
    const named = matches.length > 1 ? matches.filter(({ caption }) => folded(caption) === folded(typed)) : matches;
    return named.length > 1 ? undefined : named[0];
  }

  /** A row was tapped. */
  protected pick({ value, caption }: PaymentFormOption): void {
    this.#value = value ?? null;
    this.#typed = undefined;
    this.text.set(caption ?? '');
    this.selectionOptions.update((options) => options.filter((option) => option.value === value));
    this.change();
    this.focus();
  }

  protected change(): void {
    // False and 0 are values like any other.
    const text = String(this.#value ?? '');
    this.send(text ? cleaned(text, this.field()) : null);
  }

  protected offer(options: readonly PaymentFormOption[]): void {
    this.#offered = this.options();
    this.selectionOptions.set(options);
  }

  protected shownText(value: string): string {
    return this.options().find((option) => String(option.value) === value)?.caption ?? '';
  }

  /** The second line of a row. */
  protected getFormattedValue({ value = '' }: PaymentFormOption): string | undefined {
    const field = this.field();
    return field.noValueStringForItem ? undefined : masked(String(value), field);
  }

  #optionsCame(): void {
    if (this.field().isCustomFilter) this.offer(this.options());
    else if (this.#typed === undefined) this.writeValue(this.held());
    else this.getSelectionOptions(this.#typed, false);
  }
}
