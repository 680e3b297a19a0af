import { afterNextRender, Component, computed, forwardRef, signal } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { getArray } from '@app/core/utils/values';
import { MultiSelectComponent, type MultiSelectItem } from '../../kit/multi-select.component';
import { BaseControlComponent } from '../base-control.component';

/** The value of the "all" entry, built to differ from that of any single entry. */
const getFirstCheckboxValue = (entries: readonly MultiSelectItem[]): string =>
  entries.map(({ value }) => `'${value}'`).join(', ');

/** A choice of several entries of a list, or of one. The "all" entry always gives a list. */
@Component({
  selector: 'app-dynamic-form-checkbox-select',
  imports: [MultiSelectComponent],
  template: `
    <app-multi-select
      [checkboxList]="checkboxList()"
      [radioType]="radioType()"
      [disabled]="locked() || !!field().disabled"
      [labelWhenNothingChosen]="config().multiSelect.labelWhenNothingChosen"
      (multiSelectChange)="onCheckboxListChange($event)"
    />
  `,
  styles: `
    :host {
      display: block;
    }
    :host(.ng-invalid:is(.sended *)) {
      --field-line: var(--app-red);
    }
  `,
  providers: [
    { provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DynamicFormCheckboxSelectComponent), multi: true },
  ],
})
export class DynamicFormCheckboxSelectComponent extends BaseControlComponent<string | string[]> {
  /** The list marks its entries in place, so every write builds them anew. */
  readonly #value = signal<unknown>(null, { equal: () => false });

  protected readonly radioType = computed(() => this.component().type === 'radioSelect');

  readonly #withFirstItem = computed(() => !!this.config().multiSelect.firstItem);

  protected readonly checkboxList = computed(() => {
    const value = this.#value();
    const held = getArray(value).map(String);
    const entries = this.#parseItemsToCheckboxList();
    const hasAll = entries.length > 1 && entries.every((entry) => entry.all || held.includes(entry.value));
    // Of radio buttons only one is on: a list stands for "all", a text for its own entry.
    const onlyAll = this.radioType() && this.#withFirstItem() && hasAll && Array.isArray(value);
    const isAllChosen = this.radioType() ? onlyAll : hasAll;
    return entries.map((entry) => ({
      ...entry,
      chosen: entry.all ? isAllChosen : !onlyAll && held.includes(entry.value),
    }));
  });

  constructor() {
    super();
    // A control without a value starts with the entries that the configuration marks as chosen.
    afterNextRender(() => {
      if (!this.#value() && this.config().multiSelect.items)
        this.onCheckboxListChange(this.#parseItemsToCheckboxList());
    });
  }

  writeValue(value: unknown): void {
    this.#value.set(value);
  }

  protected onCheckboxListChange(entries: readonly MultiSelectItem[]): void {
    const wantsAll = entries.some(({ all, chosen }) => all && chosen);
    const values = entries.filter(({ all, chosen }) => !all && (wantsAll || chosen)).map(({ value }) => value);
    const value = this.radioType() && !wantsAll ? values[0] : values;
    this.#value.set(value || this.#value());
    if (value) this.reportChange(value);
  }

  #parseItemsToCheckboxList(): MultiSelectItem[] {
    const { items, firstItem } = this.config().multiSelect;
    if (!items) return [];
    const entries = items.map(({ caption, value, chosen, count }) => ({
      label: caption,
      value: String(value),
      chosen,
      count,
    }));
    if (!firstItem) return entries;
    const value = getFirstCheckboxValue(entries);
    return [{ label: firstItem.name || 'All', value, chosen: firstItem.chosen, all: true }, ...entries];
  }
}
