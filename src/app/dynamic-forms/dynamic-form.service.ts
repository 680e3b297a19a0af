import { Injectable } from '@angular/core';
import { type AbstractControl, FormControl, FormGroup } from '@angular/forms';
import type { FieldConfig, RadioGroupItem, SelectItem } from './field-config.types';

type Entry = Readonly<Record<string, unknown>>;

/** Forms and lists of choices from the descriptions of the bank. */
@Injectable({ providedIn: 'root' })
export class DynamicFormService {
  /** One control for each field; of two with one name the first. */
  generateFormGroup(configs: readonly FieldConfig[]): FormGroup {
    const form = new FormGroup<Record<string, AbstractControl>>({});
    for (const { component, field } of configs) {
      if (component.type === 'button' || Object.hasOwn(form.controls, field.name)) continue;
      form.addControl(field.name, new FormControl(field.value, [...field.validators]), { emitEvent: false });
    }
    return form;
  }

  /** Names may hold points, so never by a path. */
  getFormField(form: FormGroup, name: string): AbstractControl | undefined {
    return Object.hasOwn(form.controls, name) ? form.controls[name] : undefined;
  }

  generateItemsForSelect<T extends object>(
    records: readonly T[],
    valueKey: keyof T & string,
    captionKey: keyof T & string,
    descriptionKey?: keyof T & string,
  ): SelectItem[] {
    return records.map((record) => ({
      ...record,
      value: String((record as Entry)[valueKey]),
      caption: String((record as Entry)[captionKey] ?? ''),
      ...(descriptionKey && { description: (record as Entry)[descriptionKey] as string | undefined }),
    }));
  }

  generateItemsForRadioGroup<T extends object>(
    records: readonly T[],
    valueKey: keyof T & string,
    labelKey: keyof T & string,
  ): RadioGroupItem[] {
    return records.map((record) => ({
      value: String((record as Entry)[valueKey]),
      label: String((record as Entry)[labelKey] ?? ''),
      chosen: false,
    }));
  }
}
