import type { ValidatorFn } from '@angular/forms';
import { createMaskFromStringAndDefinitions, masks, type InputMask, type MaskPosition } from '@app/core/utils/masks';
import { removeAllButNumbers } from '@app/core/utils/text';
import { getArray, isTruthy } from '@app/core/utils/values';
import type { DynamicFormService } from '@app/dynamic-forms/dynamic-form.service';
import {
  type AttachedFile,
  type ComponentType,
  fieldConfig,
  type FieldConfig,
} from '@app/dynamic-forms/field-config.types';
import type { DcComponentType, DcField, DcFieldProperties, DcFieldType } from '../../dc.types';

const fieldTypes: Readonly<Partial<Record<DcFieldType, ComponentType>>> = {
  LOGICAL: 'checkbox',
  DATE: 'datepicker',
  TIME: 'timePicker',
  DATETIME: 'dateTimePicker',
  ATTACH: 'attachment',
  VELTRANE_DIC: 'select',
  CUSTOM_DIC_COMBOBOX: 'radioGroup',
  ADDITIONAL_TEXT: 'infoMessage',
};
const dictionaryTypes: Readonly<Record<DcComponentType, ComponentType>> = {
  COMBOBOX: 'select',
  CONTEXT: 'autocomplete',
  RADIO: 'radioGroup',
  TABBAR: 'tabBar',
  CAROUSEL: 'carousel',
};
const onPage = new Set<ComponentType>(['attachment', 'carousel', 'checkbox', 'infoMessage', 'tabBar']);

/** The component that shows a field. */
export function getFieldOptions(type?: DcFieldType, componentType?: DcComponentType): ComponentType {
  if (type === 'VELTRANE_DIC') return componentType === 'CONTEXT' ? 'autocomplete' : 'select';
  if (type === 'CUSTOM_DIC_COMBOBOX' && componentType) return dictionaryTypes[componentType] ?? 'radioGroup';
  return (type && fieldTypes[type]) ?? 'input';
}

/** Nothing without a mask, or with one that can't be understood. */
export function createMask({ mask, definitions }: DcFieldProperties): MaskPosition[] | undefined {
  if (!mask || !definitions) return undefined;
  try {
    return createMaskFromStringAndDefinitions(mask, definitions);
  } catch {
    return undefined;
  }
}

function maskFor({ type, properties = {} }: DcField): FieldConfig['mask'] {
  const { regexp, mask } = properties;
  if (regexp || mask) {
    const TextMask = createMask(properties);
    return { TextMask, stripMask: !!regexp || !TextMask };
  }
  if (type === 'NUMBER') return { TextMask: masks.amount, type: 'amount' };
  return type === 'LONG' ? { TextMask: wholeNumber } : {};
}

const wholeNumber: InputMask = (text) => removeAllButNumbers(text).replace(/^0+(?=\d)/, '');

/** An ordinary Russian number, with ten digits behind the mask's own "+7". */
export const startValue = ({ value, properties }: DcField): unknown =>
  properties?.mask?.startsWith('+7') && /^7\d{10}$/.test(String(value)) ? String(value).slice(1) : value;

const isEmpty = (value: unknown): boolean =>
  value === null || value === undefined || value === '' || (Array.isArray(value) && !value.length);

/** The pattern fits the text as it stands, or its digits. One that can't be understood fits everything. */
function fits(value: unknown, { regexp, mask = '' }: DcFieldProperties = {}): boolean {
  const text = String(value);
  const digits = removeAllButNumbers(text);
  const number = digits.length === 11 ? digits.replace(/^7/, '') : digits;
  // Without a pattern a mask wants to be filled.
  if (!regexp) return !mask || text.length === mask.length || number.length >= 10;
  try {
    return new RegExp(`^(?:${regexp})$`).test(text) || (!!number && new RegExp(regexp).test(number));
  } catch {
    return true;
  }
}

/** What the customer can't see or change never keeps him from sending. */
export function validatorFor(config: () => FieldConfig, { type, properties }: DcField): ValidatorFn {
  return ({ value }) => {
    const { hideBySetting, mandatory, visualDisabled } = config().visual;
    if (hideBySetting() || visualDisabled()) return null;
    if (type === 'LOGICAL') return mandatory() && !isTruthy(value) ? { requireTrue: true } : null;
    if (isEmpty(value)) return mandatory() ? { required: true } : null;
    return typeof value === 'object' || fits(value, properties) ? null : { patternError: value as unknown };
  };
}

export function itemsFor(service: DynamicFormService, { dicItems, selectedItem }: DcField) {
  const items = dicItems ?? getArray(selectedItem);
  return {
    options: service.generateItemsForSelect(items, 'code', 'caption', 'description'),
    radios: service.generateItemsForRadioGroup(items, 'code', 'caption'),
  };
}

/** Fields in their order; one without an order stays where it is. */
export const sortedFields = (fields: readonly DcField[] = []): DcField[] =>
  fields
    .toSorted((one, other) => (one.orderInLine ?? 0) - (other.orderInLine ?? 0))
    .sort((one, other) => (one.order && other.order ? one.order - other.order : 0));

interface Options {
  readonly service: DynamicFormService;
  readonly search: (fieldName: string) => FieldConfig['select']['filterFunction'];
  /** A copy of a block starts without what the bank delivered. */
  readonly empty?: boolean;
}

export function createFormConfig(fields: readonly DcField[], { service, search, empty }: Options): FieldConfig[] {
  return fields.map((field) => {
    const type = getFieldOptions(field.type, field.componentType);
    const { properties = {}, dicItems = [], selectedItem, caption = '' } = field;
    const stored = getArray(field.attach).map((file): AttachedFile => ({
      name: file.name ?? file.fileName ?? '',
      file,
    }));
    const value = type === 'attachment' ? stored.filter(({ name }) => name) : startValue(field);
    const config: FieldConfig = fieldConfig({
      name: field.name,
      value: empty ? undefined : value,
      validators: [validatorFor(() => config, field)],
      component: { type, title: caption, tooltip: field.tooltip },
      visual: {
        hideBySetting: !field.visible,
        visualDisabled: field.readonly,
        mandatory: field.mandatory,
        noOpeningModal: onPage.has(type),
        interactive: field.interactive,
      },
      mask: maskFor(field),
      ...itemsFor(service, field),
      filterFunction: type === 'autocomplete' ? search(field.name) : undefined,
      tabs: { items: dicItems, caption, selectedItem: empty ? undefined : selectedItem },
      carousel: { items: dicItems, caption, selectedItem: empty ? undefined : selectedItem },
      attachment: properties,
      infoMessage: properties,
    });
    return config;
  });
}
