import { Component, computed, forwardRef, linkedSignal, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR, ReactiveFormsModule } from '@angular/forms';
import type { FormEvent, SelectItem } from '@app/dynamic-forms/field-config.types';
import { DynamicFormInputComponent } from '../input/dynamic-form-input.component';
import { FormSelectionOptionsComponent } from './form-selection-options.component';
import { SearchControl } from './search-control';

/** One choice out of a list, found by typing. Until one is picked, the form holds the typed text. */
@Component({
  selector: 'app-dynamic-form-autocomplete',
  imports: [DynamicFormInputComponent, FormSelectionOptionsComponent, ReactiveFormsModule],
  template: `
    <app-dynamic-form-input
      [config]="config()"
      [formControl]="search"
      [invalid]="invalid()"
      (click)="onClick()"
      (emitEvent)="onEvent($event)"
    />
    <app-form-selection-options
      [attr.aria-label]="title()"
      [open]="isOpen()"
      [options]="filteredItems()"
      [config]="config()"
      (picked)="pick($event)"
    />
  `,
  styleUrl: '../input/error-frame.css',
  styles: `
    :host {
      position: relative;
      display: block;
    }
  `,
  providers: [
    { provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DynamicFormAutocompleteComponent), multi: true },
  ],
})
export class DynamicFormAutocompleteComponent extends SearchControl {
  readonly #items = linkedSignal(() => this.config().select.items());
  readonly #picked = signal<SelectItem | undefined>(undefined);
  #searches = 0;

  protected readonly filteredItems = computed(() => {
    const found = this.#filterOptions(this.valueForSearch().toLowerCase());
    // A picked option shows its caption, which needn't be what the search goes by.
    const picked = this.#picked();
    return found.length || !picked ? found : [picked];
  });

  writeValue(value: unknown): void {
    const item = this.#items().find((one) => one.value === value);
    this.#showChoice(undefined, item ? this.#searchedIn(item) : String(value ?? ''));
    this.reportTouch();
  }

  protected changeSearchValue(text: string): void {
    void this.#updateItems(text);
    this.#picked.set(undefined);
    this.show.set(true);
    this.reportTouch();
    this.reportChange(text);
  }

  protected setItem(item: SelectItem): void {
    this.#showChoice(item, item.caption);
    this.show.set(false);
    this.reportTouch();
    this.reportChange(item.value);
  }

  protected override onClick(): void {
    super.onClick();
    if (this.isOpen() && !this.filteredItems().length) this.reportTouch();
  }

  protected onEvent({ eventType }: FormEvent): void {
    this.report(eventType, eventType === 'blur' && !this.filteredItems().length);
  }

  #showChoice(picked: SelectItem | undefined, text: string): void {
    this.#searches++;
    this.#picked.set(picked);
    this.showText(text);
  }

  async #updateItems(text: string): Promise<void> {
    const search = ++this.#searches;
    const items = await this.config()
      .select.filterFunction?.(text)
      .catch(() => undefined);
    if (items && search === this.#searches) this.#items.set(items);
  }

  #filterOptions(text: string): SelectItem[] {
    return this.#items().filter((item) => this.#searchedIn(item).toLowerCase().includes(text));
  }

  #searchedIn(item: SelectItem): string {
    const text: unknown = item[(this.config().select.filterBy ?? 'caption') as keyof SelectItem];
    return String(text ?? '');
  }
}
