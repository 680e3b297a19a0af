import { FormControl, FormGroup, Validators } from '@angular/forms';
import { dateYYYYMMDD, revertFormatDateDMY } from '@app/core/utils/dates';
import { masks } from '@app/core/utils/masks';
import { ptDateValidator } from '@app/core/utils/validators';
import { getArray, getRecords, isSet } from '@app/core/utils/values';
import { type PaymentFormField, paymentFormField, type PaymentFormOption } from '@app/documents/payment-form.types';
import type { CreditAttribute, CreditGroup, CreditType } from './credit.types';

/** The entries of each dictionary that could be had, by its name. */
export type Dictionaries = ReadonlyMap<string, readonly PaymentFormOption[]>;

export interface CreditForm {
  /** Names of attributes may hold a point: the controls are found by name, never by a path. */
  readonly form: FormGroup<Record<string, FormControl<unknown>>>;
  readonly fields: readonly PaymentFormField[];
}

const hours = Array.from({ length: 23 }, (_, hour) => ({ caption: `${hour}:00`, value: String(hour) }));
const yesOrNo = [
  { caption: 'ДА', value: '1' },
  { caption: 'НЕТ', value: '0' },
];

const property = ({ propData }: CreditAttribute, name: string): string | undefined =>
  getArray(propData).find((entry) => entry.name === name)?.value;

export const attributesOf = ({ groupParameters }: Pick<CreditType, 'groupParameters'>): CreditAttribute[] =>
  getRecords<CreditGroup>(groupParameters).flatMap((group) =>
    getRecords<CreditAttribute>(group.attrForGroupParameters),
  );

export const dictionaryNames = (type: CreditType): string[] => [
  ...new Set(
    attributesOf(type)
      .filter(({ typeCode }) => typeCode === 'CUSTOM_DIC_COMBOBOX')
      .map((attribute) => property(attribute, 'CUSTOM_DICTIONARY_NAME') ?? '')
      .filter(Boolean),
  ),
];

/** The questions of one kind of credit. */
export function creditForm(type: CreditType, dictionaries: Dictionaries): CreditForm {
  const form = new FormGroup<Record<string, FormControl<unknown>>>({});
  const fields = getRecords<CreditGroup>(type.groupParameters).flatMap((group) => [
    paymentFormField({ title: group.caption, type: 'title' }),
    ...getRecords<CreditAttribute>(group.attrForGroupParameters).flatMap((attribute) => {
      const own = fieldsOf(attribute, dictionaries);
      for (const { controlName, textMask } of own) {
        const isDate = textMask() === masks.date;
        const rules = [
          ...(isSet(attribute.notNull) ? [Validators.required] : []),
          ...(isDate ? [ptDateValidator] : []),
        ];
        form.addControl(controlName!, new FormControl<unknown>(null, rules));
      }
      return own;
    }),
  ]);
  form.addControl('progId', new FormControl<unknown>(type.id));
  form.addControl('agreeRules', new FormControl<unknown>(null));
  return { form, fields };
}

function fieldsOf(attribute: CreditAttribute, dictionaries: Dictionaries): PaymentFormField[] {
  const { attrName, caption: title, typeCode } = attribute;
  const controlName = `p${attrName}`;
  const date = { type: 'input', textMask: masks.date, numberKeyboard: true } as const;
  const number = { type: 'input', removeSpaces: true } as const;
  switch (typeCode) {
    case 'LONG':
      return [paymentFormField({ title, controlName, ...number, textMask: masks.long, numberKeyboard: true })];
    case 'NUMBER':
      return [paymentFormField({ title, controlName, ...number, textMask: masks.amount, decimalKeyboard: true })];
    case 'LOGICAL':
      return [paymentFormField({ title, controlName, type: 'select', options: yesOrNo })];
    case 'DATE':
      return [paymentFormField({ title, controlName, ...date })];
    case 'TIME':
      return [paymentFormField({ title, controlName, type: 'select', options: hours })];
    case 'DATETIME':
      return [
        // The editor shows one field at a time, and there nothing else tells what day is meant.
        paymentFormField({ title: 'Дата', tip: title, controlName: `d:${attrName}`, ...date }),
        paymentFormField({ title: 'Время', controlName: `t:${attrName}`, type: 'select', options: hours }),
      ];
    case 'CUSTOM_DIC_COMBOBOX': {
      const options = dictionaries.get(property(attribute, 'CUSTOM_DICTIONARY_NAME') ?? '');
      return [paymentFormField({ title, controlName, type: options ? 'select' : 'input', options })];
    }
    default: {
      const maxLength = Number(property(attribute, 'MAXLENGTH')) || undefined;
      return [paymentFormField({ title, controlName, type: 'input', maxLength })];
    }
  }
}

/** The answers as the bank reads them. A day or time that was left empty isn't sent. */
export function prepareRequestDataForNewCredit(
  values: Readonly<Record<string, unknown>>,
  attributes: readonly CreditAttribute[],
): Record<string, unknown> {
  const request = { ...values };
  for (const { attrName, typeCode } of attributes) {
    const name = `p${attrName}`;
    if (typeCode === 'DATETIME') {
      const [date, time] = [request[`d:${attrName}`], request[`t:${attrName}`]];
      delete request[`d:${attrName}`];
      delete request[`t:${attrName}`];
      if (date || time) request[name] = `${dateOf(date) ?? revertFormatDateDMY(new Date(), '-')} ${timeOf(time) ?? ''}`;
    } else if (typeCode === 'DATE' || typeCode === 'TIME') {
      const value = typeCode === 'DATE' ? dateOf(request[name]) : timeOf(request[name]);
      if (value) request[name] = value;
      else delete request[name];
    }
  }
  return request;
}

const dateOf = (text: unknown): string | undefined => (text ? dateYYYYMMDD(String(text)) : undefined);
const timeOf = (hour: unknown): string | undefined => (hour ? `${String(hour)}:00:00.000` : undefined);
