import { Component, computed, signal } from '@angular/core';
import type { PaymentFormOption } from '@app/documents/payment-form.types';
import { type OptionValue, optionsOf, sortOptions } from '../options';
import { contains } from './field-text';
import { ModalFieldBase } from './modal-field-base';
import { OptionListComponent, type OptionRow } from './option-list.component';
import { EditorLineComponent } from './editor-line.component';

/** Any number of options of a list, with a search above it. */
@Component({
  selector: 'app-modal-multipick',
  imports: [OptionListComponent, EditorLineComponent],
  template: `
    <app-editor-line
      [label]="field().title()"
      [text]="search()"
      [disabled]="isDisabled()"
      (typed)="search.set($event)"
      (entered)="setFocus(true)"
      (left)="setFocus(false, $event)"
    />
    <app-option-list [options]="searchedItems()" [rowOf]="rowOf" (pick)="onItemClick($event.value!)" />
  `,
  styleUrl: './list-field.css',
})
export class ModalMultipickComponent extends ModalFieldBase<OptionValue[]> {
  protected readonly search = signal('');
  readonly #picked = computed(() => (this.held() as OptionValue[] | null) ?? []);
  /** The options that were picked when the step opened. They come first, and no row moves while the customer picks. */
  readonly #first = signal<readonly unknown[]>([]);
  readonly #items = computed(() => {
    const options = sortOptions(optionsOf(this.field()), this.field().optionsSorting);
    const isFirst = ({ value }: PaymentFormOption): boolean => this.#first().includes(value);
    return [...options.filter(isFirst), ...options.filter((option) => !isFirst(option))];
  });
  protected readonly searchedItems = computed(() =>
    this.#items().filter(({ caption }) => contains(caption, this.search())),
  );
  protected readonly rowOf = ({ value = '', caption = '' }: PaymentFormOption): OptionRow => ({
    caption,
    picked: this.#picked().includes(value),
  });

  override writeValue(value: OptionValue[] | null): void {
    super.writeValue(value);
    this.#first.set(value ?? []);
  }

  protected onItemClick(value: OptionValue): void {
    const picked = this.#picked();
    this.send(picked.includes(value) ? picked.filter((other) => other !== value) : [...picked, value]);
  }
}
