import {
  conformToMask,
  createMaskFromStringAndDefinitions,
  digitMask,
  type MaskPosition,
  masks,
  numberMask,
} from '@app/core/utils/masks';
import { getArray, isSameCode } from '@app/core/utils/values';
import type { DynamicFormService } from '@app/dynamic-forms/dynamic-form.service';
import { type ComponentType, fieldConfig, type FieldConfig } from '@app/dynamic-forms/field-config.types';
import type {
  DcComponentType,
  DcDictionaryItem,
  DcField,
  DcFieldProperties,
  DcFieldType,
  DcStoredFile,
} from '../dc.types';
import { validatorFor } from './form-validators';

const fieldTypes: Readonly<Partial<Record<DcFieldType, ComponentType>>> = {
  LOGICAL: 'checkbox',
  DATE: 'datepicker',
  TIME: 'timePicker',
  DATETIME: 'dateTimePicker',
  ATTACH: 'attachment',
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
const changedOnPage = new Set<ComponentType>(['attachment', 'carousel', 'checkbox', 'infoMessage', 'tabBar']);
const icons: Readonly<Partial<Record<ComponentType, string>>> = { datepicker: 'calendar', timePicker: 'places_wait' };

const timeMask: MaskPosition[] = [/[0-2]/, ...digitMask('d:'), /[0-5]/, ...digitMask('d')];
const typeMasks: Readonly<Partial<Record<DcFieldType, FieldConfig['mask']>>> = {
  NUMBER: { TextMask: masks.amount, type: 'amount' },
  LONG: { TextMask: numberMask({}) },
  TIME: { TextMask: timeMask },
  DATETIME: { TextMask: timeMask },
};

/** The component that shows a field. */
export function getFieldOptions(type?: DcFieldType, componentType?: DcComponentType): ComponentType {
  if (type === 'VELTRANE_DIC') return componentType === 'CONTEXT' ? 'autocomplete' : 'select';
  if (type === 'CUSTOM_DIC_COMBOBOX' && componentType) return dictionaryTypes[componentType] ?? 'radioGroup';
  return (type && fieldTypes[type]) ?? 'input';
}

/** Nothing without a mask, or with one that can't be understood. */
export function createMask({ mask, definitions }: DcFieldProperties): MaskPosition[] | undefined {
  if (!mask || !definitions) return undefined;
  // Of two meanings of one sign the first counts.
  const pairs = definitions.split(';').filter((pair) => pair.indexOf(':') === 1);
  try {
    return createMaskFromStringAndDefinitions(mask, pairs.reverse().join(';'));
  } catch {
    return undefined;
  }
}

function maskFor({ type, properties }: DcField): FieldConfig['mask'] {
  const own = type && typeMasks[type];
  if (!properties?.regexp && !properties?.mask) return own ?? {};
  const TextMask = createMask(properties);
  return { ...own, TextMask, stripMask: !!properties.regexp || !TextMask };
}

/** A phone that the bank tells in digits stands in its mask. */
function parsePhoneField({ value, properties }: DcField): unknown {
  const isPhone = properties?.mask?.startsWith('+7') && typeof value === 'string' && /^7\d{10}$/.test(value);
  const mask = isPhone && createMask(properties!);
  return mask ? conformToMask(`+${value as string}`, mask) : value;
}

/** The bank's value as a control holds it. The codes of lists are texts: as a number, a choice would not be shown. */
export function heldValue(field: DcField): unknown {
  const isCode = field.type === 'VELTRANE_DIC' || field.type === 'CUSTOM_DIC_COMBOBOX';
  return isCode && typeof field.value === 'number' ? String(field.value) : parsePhoneField(field);
}

/** Fields in their order; one without an order stays where it is. */
export const sortedFields = (fields: DcField | readonly DcField[] | undefined): DcField[] =>
  getArray(fields)
    .toSorted((one, other) => (one.orderInLine ?? 0) - (other.orderInLine ?? 0))
    .sort((one, other) => (one.order && other.order ? one.order - other.order : 0));

/** The field's dictionary. A saved choice that the field keeps although the list lacks it comes first, for its caption. */
function entriesOf({ dicItems, selectedItem, value, readonly }: DcField, type: ComponentType): DcDictionaryItem[] {
  if (!dicItems) return getArray(selectedItem);
  const items = getArray(dicItems);
  const isHeld = ({ code }: DcDictionaryItem): boolean => isSameCode(code, value);
  const isKept = (readonly || type === 'autocomplete') && !items.some(isHeld);
  return isKept ? [...getArray(selectedItem).filter(isHeld), ...items] : items;
}

/** The files of a saved document. Without `attach` they stand in its value, as records or as their ids alone. */
function storedIn({ attach, value }: DcField): DcStoredFile[] {
  const attached = getArray(attach);
  if (attached.length) return attached;
  return getArray(value).map((one) => {
    const file = (typeof one === 'object' ? { ...one } : { id: one }) as DcStoredFile;
    return file.name || file.fileName ? file : { ...file, name: `Файл ${file.id}` };
  });
}

/** Puts the entries of a field's dictionary into the list that its component shows. */
export function showItems(config: FieldConfig, field: DcField, dfs: DynamicFormService): void {
  const { type } = config.component;
  const items = entriesOf(field, type);
  if (type === 'tabBar') config.tabs.items.set(items);
  else if (type === 'carousel') config.carousel.items.set(items);
  else if (type === 'radioGroup') config.radioGroup.items.set(dfs.generateItemsForRadioGroup(items, 'code', 'caption'));
  else config.select.items.set(dfs.generateItemsForSelect(items, 'code', 'caption', 'description'));
}

export interface ConfigContext {
  readonly dfs: DynamicFormService;
  /** The search at the bank for a field of this block. */
  readonly search: (fieldName: string) => FieldConfig['select']['filterFunction'];
}

/** The fields of one block for the form engine. */
export function createFormConfig(fields: readonly DcField[], { dfs, search }: ConfigContext): FieldConfig[] {
  return fields.map((field) => {
    const { name, caption, tooltip, selectedItem, order, orderInLine, width, properties } = field;
    const type = getFieldOptions(field.type, field.componentType);
    const coded = { items: [], caption, selectedItem };
    const config: FieldConfig = fieldConfig({
      name,
      value: type === 'attachment' ? undefined : heldValue(field),
      validators: [validatorFor(() => config, field)],
      component: { type, title: caption, tooltip, placeholder: tooltip || 'Enter data' },
      visual: {
        hideBySetting: !field.visible,
        visualDisabled: field.readonly,
        mandatory: field.mandatory,
        interactive: field.interactive,
        noOpeningModal: changedOnPage.has(type),
        icon: icons[type],
        ...(order && { order, orderInLine, width: width || 100 }),
      },
      mask: maskFor(field),
      ...(type === 'autocomplete' && { filterFunction: search(name) }),
      ...(type === 'tabBar' && { tabs: coded }),
      ...(type === 'carousel' && { carousel: coded }),
      ...(type === 'infoMessage' && { infoMessage: { htmlText: properties?.htmlText } }),
      ...(type === 'attachment' && {
        attachment: {
          fileAvailableExpansion: properties?.fileAvailableExpansion,
          fileMaxSize: properties?.fileMaxSize,
          height: '52',
          files: storedIn(field),
        },
      }),
    });
    showItems(config, field, dfs);
    return config;
  });
}
