import { Component, computed, DestroyRef, inject, linkedSignal, signal } from '@angular/core';
import { folded } from '@app/core/utils/text';
import { EditorLineComponent } from '@app/documents/shared/payment-form/fields/editor-line.component';
import { FieldNotesComponent } from '@app/documents/shared/payment-form/fields/field-notes.component';
import { OptionListComponent } from '@app/documents/shared/payment-form/fields/option-list.component';
import type { SelectItem } from '../../field-config.types';
import { chosenEntry } from '../shown-values';
import { ListEditor } from './list-editors';

/** Chooses an entry of a long list by typing; the list is searched on the phone or at the bank. */
@Component({
  selector: 'app-mobile-modal-autocomplete',
  imports: [EditorLineComponent, FieldNotesComponent, OptionListComponent],
  template: `
    <app-editor-line
      [label]="title()"
      [text]="text()"
      [locked]="locked()"
      [invalid]="invalid()"
      [describedBy]="notes.id"
      (typed)="search($event)"
    />
    <app-field-notes #notes [tip]="component().tooltip" />
    <app-option-list
      [class.locked]="locked()"
      [mayBeEmpty]="!answered()"
      [options]="options()"
      [rowOf]="rowOf()"
      (pick)="choose($event)"
    />
  `,
  styleUrl: './modal-field.css',
})
export class MobileModalAutocompleteComponent extends ListEditor {
  readonly #items = computed(() => this.config().select.items());
  readonly #chosen = computed(() => chosenEntry(this.value(), this.#items()));
  /** A signal of its own, so that an answer which brings the chosen entry again leaves the typed text alone. */
  readonly #caption = computed(() => this.#chosen()?.caption ?? '');
  /** What the list is narrowed by, where the bank doesn't search. */
  readonly #wanted = signal('');

  protected override readonly marks = computed(() => this.#chosen()?.value);
  protected readonly text = linkedSignal(this.#caption);
  protected readonly options = linkedSignal<readonly SelectItem[]>(() =>
    this.#items().filter(({ value, caption }) =>
      [value, caption].some((part) => folded(part).includes(this.#wanted())),
    ),
  );

  /** The list is what was found for the text, and not what stood there before the bank was asked. */
  protected readonly answered = linkedSignal(() => !this.config().select.filterFunction);
  /** The latest search: answers to earlier ones are dropped. */
  #latest?: object;

  constructor() {
    super();
    inject(DestroyRef).onDestroy(() => (this.#latest = undefined));
  }

  protected async search(text: string): Promise<void> {
    this.text.set(text);
    const { items, filterFunction } = this.config().select;
    if (!filterFunction) return this.#wanted.set(folded(text));
    const search = (this.#latest = {});
    this.answered.set(false);
    const found = await filterFunction(text.toLowerCase().trim()).catch(() => undefined);
    if (!found || search !== this.#latest) return;
    // The chosen entry stays among the items, because the page looks up its caption there.
    const chosen = this.#chosen();
    items.set(!chosen || found.some(({ value }) => value === chosen.value) ? found : [...found, chosen]);
    this.options.set(found);
    this.answered.set(true);
  }

  protected override choose(item: SelectItem): void {
    if (this.locked()) return;
    this.write(item);
    void this.search(item.caption);
  }
}
