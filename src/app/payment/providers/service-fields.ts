import { FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import {
  conformToMask,
  createMaskFromStringAndDefinitions,
  createRegexpFromMask,
  type InputMask,
  type MaskPosition,
  masks,
} from '@app/core/utils/masks';
import type { PaymentDetailItem } from '@app/core/utils/payment-details.types';
import { removeAllButNumbers, removeSpaces } from '@app/core/utils/text';
import { getArray, getRecords, isTrue, withTexts } from '@app/core/utils/values';
import { paymentFormField, type PaymentFormField } from '@app/documents/payment-form.types';
import type { PaymentPrefill } from '../base-payment.component';
import type {
  DocumentEntry,
  ListValue,
  ServicePaymentControl,
  ServicePaymentField,
  ServicePaymentResponse,
} from '../service-payment.types';

/** What a finished payment tells of a field that only its provider has. */
interface RepeatedValue {
  readonly caption?: string;
  readonly value?: unknown;
}

export type ServiceForm = FormGroup<Record<string, FormControl<unknown>>>;

/** Never fields of the form: some stand elsewhere on the screen, the others aren't shown at all. */
const hiddenFields = [
  'SERVICE_NAME',
  'DOC_DATE',
  'ACC_CURR',
  'CURR_CODE',
  'CURR_CODE_ISO',
  'GROUND_INFO',
  'RULES_URL',
  'AGREE_RULES',
  'ACC_ID',
  'AMOUNT_ALL',
];
const wholeFieldTypes = ['INTEGER', 'LONG'];
const amountFieldTypes = [...wholeFieldTypes, 'DECIMAL', 'MONEY'];
/** Only these fields are sums. Other numbers, an account or a meter's reading, keep leading zeros and all decimals. */
const money = ['AMOUNT', 'COMISSION_AMOUNT'];

/** Numbers are texts here, as in the entries: a name may consist of digits, and so may a mask. */
export const fieldsOf = ({ fields }: ServicePaymentResponse): ServicePaymentField[] =>
  getRecords<ServicePaymentField>(fields).map(withTexts);

/** The document's entries by their keys; of a repeated key the first counts. */
export const entriesOf = ({ document }: ServicePaymentResponse): Map<string, string | undefined> =>
  new Map(
    getRecords<DocumentEntry>(document?.entry)
      .map(withTexts)
      .map(({ key, value }) => [key, value] as const)
      .reverse(),
  );

const choicesOf = ({ listValues }: ServicePaymentField): ListValue[] =>
  getRecords<ListValue>(listValues).map(withTexts);

/** The sum and its commission come last. */
const shownFields = (answer: ServicePaymentResponse): ServicePaymentField[] =>
  fieldsOf(answer)
    .filter(({ name }) => !hiddenFields.includes(name))
    .sort((one, other) => money.indexOf(one.name) - money.indexOf(other.name));

/** A meter's reading and the month or year that is paid for are new with each payment. A year of birth stays. */
const changesEachTime = ({ caption = '' }: RepeatedValue): boolean =>
  /показани|период|(?<!\p{L})(месяц|год)(?!\p{L})(?!.*(рожд|договор|выда|выпуск))/iu.test(caption);

/** What the customer fills in himself, but for the sum. */
const isOwn = ({ name, displayType }: ServicePaymentField): boolean =>
  ![...hiddenFields, ...money].includes(name) && displayType !== 'READ_ONLY';

/** The bank's answer for a favourite that is to be paid: what is new with each payment stays empty. */
export function withoutOld(answer: ServicePaymentResponse): ServicePaymentResponse {
  const old = fieldsOf(answer).filter((field) => isOwn(field) && changesEachTime(field));
  const entries = getRecords<DocumentEntry>(answer.document?.entry).map(withTexts);
  const entry = entries.filter(({ key }) => !old.some(({ name }) => name === key));
  return { ...answer, document: { entry } };
}

/**
 * The bank's answer, with what an earlier payment to the same provider had in the fields that are still empty. `opens`:
 * it is the first form. Only there a number without a name has a place.
 */
export function withRepeated(
  answer: ServicePaymentResponse,
  { accId, amount, number, additionalData }: PaymentPrefill,
  opens: boolean,
): ServicePaymentResponse {
  const entries = entriesOf(answer);
  const empty = fieldsOf(answer).filter(({ name }) => !entries.get(name));
  const own = empty.filter((field) => isOwn(field) && !changesEachTime(field));
  const { list } = (additionalData ?? {}) as { list?: RepeatedValue | RepeatedValue[] };
  const told = list ? getRecords<RepeatedValue>(list).filter((one) => !changesEachTime(one)) : [];
  const named = ({ caption }: RepeatedValue) => own.find((field) => !!caption && field.caption === caption);
  const repeated = new Map<ServicePaymentField | undefined, unknown>([
    [empty.find(({ name }) => name === 'ACC_ID'), accId],
    [empty.find(({ name }) => name === 'AMOUNT'), amount],
    ...told.map((one) => [named(one), valueOf(named(one), one.value)] as const),
  ]);
  // A payment that tells nothing but its number means the one field that must be filled in.
  const [open, ...moreFields] = own.filter((field) => field.displayType === 'MANDATORY' && !field.listValues);
  if (opens && !list && open && !moreFields.length) repeated.set(open, number);

  const entry = [...repeated].flatMap(([field, value]) =>
    field && value && fits(String(value), field) ? [{ key: field.name, value: String(value) }] : [],
  );
  // Of a repeated key the first entry counts.
  return { ...answer, document: { entry: [...entry, ...getArray<DocumentEntry>(answer.document?.entry)] } };
}

/** The bank may tell a choice by its label, as the customer has read it. */
function valueOf(field: ServicePaymentField | undefined, told: unknown): unknown {
  if (!field?.listValues) return told;
  const [choice, ...more] = choicesOf(field).filter(({ value, label }) => [value, label].includes(String(told)));
  return more.length ? undefined : choice?.value;
}

/** Whether the field takes the value whole. */
function fits(value: string, field: ServicePaymentField): boolean {
  const signs = (text: string): string => text.replace(/[^\p{L}\d]/gu, '');
  const mask = strippedMask(field);
  const shown = mask ? conformToMask(value, mask) : value;
  const isWhole = !mask || [signs(shown), undoMask(shown, mask)].includes(signs(value));
  return isWhole && new FormControl(shown, createValidators(field)).valid;
}

export function createServiceForm(answer: ServicePaymentResponse): ServiceForm {
  const entries = entriesOf(answer);
  const form: ServiceForm = new FormGroup({});
  for (const [key, value] of entries) form.addControl(key, new FormControl<unknown>(value));
  for (const field of fieldsOf(answer)) {
    const entry = entries.get(field.name);
    const mask = templateMask(field);
    const value = field.name === 'AGREE_RULES' ? entry === '1' : entry && mask ? conformToMask(entry, mask) : entry;
    form.setControl(field.name, new FormControl<unknown>(value, createValidators(field)));
  }
  return form;
}

/** In `editMode` only the amount can be changed. */
export const createServiceFields = (answer: ServicePaymentResponse, editMode: boolean): PaymentFormField[] =>
  shownFields(answer).map((field) => {
    const { name, caption, displayType, listValues, hint, description } = field;
    const isLocked = editMode ? name !== 'AMOUNT' : displayType === 'READ_ONLY';
    const mask = maskOf(field) ?? (isLocked ? undefined : (numberMaskOf(field) ?? ungrouped(field)));
    return paymentFormField({
      controlName: name,
      title: caption ?? '',
      type: money.includes(name) ? 'amount' : listValues ? 'select' : 'input',
      options: choicesOf(field).map(({ value, label }) => ({ value, caption: label })),
      tip: hint || description,
      textMask: mask && { mask, guide: false, longest: maxLengthOf(field) },
      numberKeyboard: Array.isArray(mask) ? isNumeric(mask) : mask === masks.freeNumber,
      decimalKeyboard: mask === anyDecimals,
      fakeDsbl: isLocked,
      // The step editor would stop before a step that it can't enter.
      onlyMainForm: isLocked,
    });
  });

/** The values as the bank takes them. */
export function prepareData(form: ServiceForm, answer: ServicePaymentResponse): Record<string, unknown> {
  const values: Record<string, unknown> = form.getRawValue();
  if (values['AMOUNT']) values['AMOUNT'] = removeSpaces(String(values['AMOUNT']));
  for (const field of fieldsOf(answer)) {
    const { name } = field;
    const mask = strippedMask(field);
    if (name === 'AGREE_RULES') values[name] = values[name] ? '1' : '0';
    else if (mask && values[name]) values[name] = undoMask(String(values[name]), mask);
    // Typing may have stopped behind the point.
    else if (numberMaskOf(field) && values[name]) values[name] = String(values[name]).replace(/\.$/, '');
  }
  return values;
}

export function serviceControls(answer: ServicePaymentResponse): ServicePaymentControl[] {
  const { controls, hasNext, hasPrevious, nextAction, previousAction } = answer;
  const own = getRecords<ServicePaymentControl>(controls);
  if (own.length) return own;
  return [
    ...(isTrue(hasPrevious) && previousAction
      ? [{ action: previousAction, label: 'Назад', disableVerification: 'true' }]
      : []),
    ...(isTrue(hasNext) && nextAction ? [{ action: nextAction, label: 'Дальше' }] : []),
  ];
}

/** What the customer checks before he pays. */
export function serviceDetails(answer: ServicePaymentResponse): PaymentDetailItem[] {
  const entries = entriesOf(answer);
  return shownFields(answer).flatMap((field) => {
    const { name, caption = '' } = field;
    const entry = entries.get(name);
    if (!entry) return [];
    if (money.includes(name)) return { name: caption, value: entry, currencyCode: entries.get('ACC_CURR') };
    const choice = choicesOf(field).find(({ value }) => value === entry)?.label;
    const mask = maskOf(field);
    return { name: caption, value: choice ?? (mask ? conformToMask(entry, mask) : entry) };
  });
}

/** Numbers are copied in groups: "0071 3341 80". They are joined where the provider takes them only so. */
function ungrouped(field: ServicePaymentField): InputMask {
  const validators = createValidators(field);
  const takes = (text: string): boolean => new FormControl(text, validators).valid;
  return (text) => {
    // Other signs may belong to a number that is still being typed: "12-3" of "12-34".
    const number = text.replace(/[\s\p{Cf}]/gu, '');
    return /^\d+$/.test(number) && !takes(text) && takes(number) ? number : text;
  };
}

/** Digits, and one point for whichever decimal mark was typed. */
function anyDecimals(text: string): string {
  const [whole = '', ...fraction] = text.split(/[.,]/).map(removeAllButNumbers);
  return fraction.length ? `${whole || '0'}.${fraction.join('')}` : whole;
}

function numberMaskOf({ type = '' }: ServicePaymentField): InputMask | undefined {
  if (!amountFieldTypes.includes(type)) return undefined;
  return wholeFieldTypes.includes(type) ? masks.freeNumber : anyDecimals;
}

const maskOf = (field: ServicePaymentField): MaskPosition[] | typeof masks.amount | undefined =>
  money.includes(field.name) ? masks.amount : templateMask(field);

/** A mask with a broken pattern is left out: the bank checks the value anyway. */
function templateMask({ name, mask, definitions }: ServicePaymentField): MaskPosition[] | undefined {
  if (money.includes(name) || !mask || !definitions) return undefined;
  try {
    return createMaskFromStringAndDefinitions(mask, definitions);
  } catch {
    return undefined;
  }
}

/** The field's mask, if the characters that it adds have to be stripped before sending. */
const strippedMask = (field: ServicePaymentField): MaskPosition[] | undefined =>
  String(field.strip) === 'false' ? undefined : templateMask(field);

const undoMask = (text: string, mask: readonly MaskPosition[]): string =>
  Array.from(text)
    .filter((_, place) => typeof mask[place] !== 'string')
    .join('');

function isNumeric(mask: readonly MaskPosition[]): boolean {
  const patterns = mask.filter((place) => typeof place !== 'string');
  return !!patterns.length && patterns.every(({ source }) => source === '[0-9]');
}

function maxLengthOf({ maxLength, minLength, mask = '' }: ServicePaymentField): number | undefined {
  const length = Number(maxLength);
  return length ? Math.max(length, mask.length, Number(minLength) || 0) : undefined;
}

function createValidators(field: ServicePaymentField): ValidatorFn[] {
  const { name, displayType, minLength, regexp } = field;
  const mask = templateMask(field);
  // A rule is meant for what is sent: characters that only the mask adds would break it. It may allow a part of the mask.
  const rule = strippedMask(field) ? undefined : wholeValue(regexp);
  const pattern = rule ?? wholeValue(mask && createRegexpFromMask(mask));
  const maxLength = maxLengthOf(field);
  return [
    ...(pattern ? [Validators.pattern(pattern)] : []),
    ...(displayType === 'MANDATORY' ? [Validators.required] : []),
    ...(name === 'AGREE_RULES' ? [Validators.requiredTrue] : []),
    ...(minLength ? [Validators.minLength(Number(minLength))] : []),
    ...(maxLength ? [Validators.maxLength(maxLength)] : []),
  ];
}

function wholeValue(pattern: string | undefined): RegExp | undefined {
  try {
    return pattern ? new RegExp(`^(?:${pattern})$`) : undefined;
  } catch {
    return undefined;
  }
}
