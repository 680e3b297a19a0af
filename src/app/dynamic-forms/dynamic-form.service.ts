import { Injectable } from '@angular/core';
import { currencySymbol } from '@app/core/utils/currencies';
import { type AbstractControl, type AbstractControlOptions, FormArray, FormControl, FormGroup } from '@angular/forms';
import { escapeHtml } from '@app/core/utils/text';
import { getArray } from '@app/core/utils/values';
import { UtilAmountPipe } from '@app/shared/pipes/util-amount.pipe';
import { UtilCardNumberPipe } from '@app/shared/pipes/util-card-number.pipe';
import type { AttachedFile, FieldConfig, FieldControl, RadioGroupItem, SelectItem } from './field-config.types';

/** An account or a card to choose. */
interface Choosable {
  readonly id?: string;
  readonly alias?: string;
  readonly info?: string;
  readonly balance?: string | number;
  readonly currency?: string;
  readonly number?: string;
  readonly cardNumber?: string;
  readonly productType?: string;
}

interface SliderRange {
  readonly interval: readonly [from: number, to: number];
  readonly step: number;
}

type Configs = readonly FieldConfig[];

const textOf = (value: unknown): string | undefined => (value == null ? undefined : String(value));

/** Three steps of 0.1 are 0.3, whatever binary fractions make of them. */
const exact = (number: number): number => Number(number.toFixed(9));

/**
 * The initial state of a control. Stored files go in here once, so a field that is built anew finds them in its
 * control.
 */
function startOf({ field, attachment }: FieldConfig): FieldControl {
  const stored = getArray(attachment.files)
    // A stored file without an id would be shown, but couldn't be sent.
    .filter(({ id }) => (id ?? '') !== '')
    .map((file): AttachedFile => ({ name: file.name || file.fileName || '', file }))
    .filter(({ name }) => name);
  return stored.length ? { ...field, value: stored } : field;
}

/** Forms and lists of choices from the descriptions of the bank. */
@Injectable({ providedIn: 'root' })
export class DynamicFormService {
  readonly #amount = new UtilAmountPipe();
  readonly #cardNumber = new UtilCardNumberPipe();

  /** One control for each field except buttons. Of two fields with the same name the first counts. */
  generateFormGroup(configs: Configs, options?: AbstractControlOptions): FormGroup {
    const form = new FormGroup<Record<string, AbstractControl>>({}, options);
    for (const config of configs) {
      const { type } = config.component;
      if (type === 'formarray') this.generateFormArray(config, form);
      else if (type !== 'button') form.addControl(config.field.name, this.createControl(startOf(config)));
    }
    return form;
  }

  createControl({ value = null, disabled = false, validators }: FieldControl): FormControl {
    return new FormControl({ value, disabled }, [...validators]);
  }

  createArray(controls: AbstractControl[]): FormArray {
    return new FormArray(controls);
  }

  generateFormArray({ field, component }: FieldConfig, form: FormGroup): void {
    const list = this.createArray([this.generateFormGroup(component.formArrayFields ?? [])]);
    list.setValidators([...field.validators]);
    list.updateValueAndValidity();
    form.addControl(field.name, list);
  }

  /**
   * Not `form.get`, which would read a name with points as a path.
   * @spare
   */
  getFormField(form: FormGroup, name: string): AbstractControl | undefined {
    return Object.hasOwn(form.controls, name) ? form.controls[name] : undefined;
  }

  /** @spare */
  clearValue(form: FormGroup, name: string): void {
    this.getFormField(form, name)?.setValue('');
  }

  generateItemsForSelect<T extends object>(
    records: readonly T[],
    valueKey: keyof T,
    captionKey: keyof T,
    descriptionKey?: keyof T,
    additionalDescriptionKey?: keyof T,
  ): SelectItem[] {
    return records.map((record) => ({
      ...record,
      value: String(record[valueKey]),
      caption: String(record[captionKey] ?? ''),
      ...(descriptionKey && { description: textOf(record[descriptionKey]) }),
      ...(additionalDescriptionKey && { additionalDescription: textOf(record[additionalDescriptionKey]) }),
    }));
  }

  generateItemsForRadioGroup<T extends object>(
    records: readonly T[],
    valueKey: keyof T,
    labelKey: keyof T,
  ): RadioGroupItem[] {
    return records.map((record) => ({
      value: String(record[valueKey]),
      label: String(record[labelKey] ?? ''),
      chosen: false,
    }));
  }

  /** @spare */
  generateProductItemsForSelect<T extends Choosable>(products: readonly T[], key: keyof T = 'id'): SelectItem[] {
    return products.map((product) => ({
      value: String(product[key]),
      caption: product.alias || product.info || '',
      description: textOf(product.balance),
      additionalDescription: product.currency,
      number: product.number,
    }));
  }

  /**
   * Products as choices, with the end of their number and their formatted balance.
   * @spare
   */
  generateProductItemsWithPreparing<T extends Choosable>(products: readonly T[], key: keyof T = 'id'): SelectItem[] {
    return this.generateProductItemsForSelect(products, key).map((item, place) => {
      const { productType, cardNumber, number }: Choosable = products[place] ?? {};
      const caption = `${item.caption} ${this.#cardNumber.transform(productType === 'card' ? cardNumber : number) ?? ''}`;
      const description = this.#amount.transform(item.description) ?? '';
      const symbol = currencySymbol(item.additionalDescription);
      const balance = escapeHtml(`(${description} ${symbol})`);
      return {
        ...item,
        caption,
        description,
        additionalDescription: symbol,
        additionalCaption: `${escapeHtml(caption)} <span class="additionalCaption">${balance}</span>`,
      };
    });
  }

  /**
   * A range whose step leads nowhere gives its start alone.
   * @spare
   */
  calculateSliderValues(ranges: readonly SliderRange[]): number[] {
    const values = ranges.flatMap(({ interval: [from, to], step }) => {
      if (!(step > 0)) return [from];
      return Array.from({ length: Math.ceil(exact((to - from) / step)) }, (_, count) => exact(from + count * step));
    });
    return [...values, ...ranges.slice(-1).map(({ interval }) => interval[1])];
  }

  /** @spare */
  getFieldConfig(configs: Configs, name: string): FieldConfig | undefined {
    return configs.find(({ field }) => field.name === name);
  }

  /** @spare */
  getConfigField(configs: Configs, name: string): FieldConfig | undefined {
    return this.getFieldConfig(configs, name);
  }

  /** @spare */
  disableControl(configs: Configs, name: string): void {
    this.getFieldConfig(configs, name)?.visual.visualDisabled.set(true);
  }

  /** @spare */
  enableControl(configs: Configs, name: string): void {
    this.getFieldConfig(configs, name)?.visual.visualDisabled.set(false);
  }

  /** @spare */
  hideControl(configs: Configs, name: string): void {
    this.getFieldConfig(configs, name)?.visual.hide.set(true);
  }

  /** @spare */
  showControl(configs: Configs, name: string): void {
    this.getFieldConfig(configs, name)?.visual.hide.set(false);
  }

  /** @spare */
  setSelectItems(configs: Configs, name: string, items: readonly SelectItem[]): void {
    this.getFieldConfig(configs, name)?.select.items.set(items);
  }

  /** @spare */
  cleanSelectItems(configs: Configs, names: readonly string[]): void {
    for (const name of names) this.setSelectItems(configs, name, []);
  }
}
