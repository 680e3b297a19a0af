import { type AbstractControl, FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import type { PaymentFormField } from '@app/documents/payment-form.types';
import { maskOf } from '@app/documents/shared/payment-form/fields/field-text';
import type { CorrDirection, CorrType } from '../rur.types';

const names = [
  ...(['accId', 'amount', 'corrPhone', 'corrAccNumber', 'corrCardNumber', 'isThirdParty', 'factId'] as const),
  ...(['factPayerName', 'factInn', 'factKpp', 'factDoccode', 'factDocnum', 'corrBankBik', 'corrBankRuAccId'] as const),
  ...(['corrInn', 'fio', 'corrSecondname', 'corrFirstname', 'corrLastname', 'corrFullname', 'corrKpp'] as const),
  ...(['corrType', 'corrDirection', 'inn', 'uin', 'isFactCorr', 'corrFactFullname', 'corrFactInn'] as const),
  ...(['corrFactKpp', 'corrFactPersonalAccNumber', 'stat', 'paymentIdKnpa', 'kbk', 'okato', 'ground'] as const),
  ...(['fullTax', 'tax1', 'tax2', 'tax3', 'taxdocnum', 'taxdocdate', 'gisGmpDoccode', 'gisGmpDocnum'] as const),
  ...(['ndsTypeId', 'description', 'agreeRules'] as const),
];
export type RurControl = (typeof names)[number];
export type RurValue = string | number | boolean | null;
export type RurForm = FormGroup<Record<RurControl, FormControl<RurValue>>>;

export const nameParts = ['corrFirstname', 'corrSecondname', 'corrLastname'] as const;

/** Every control of every kind of transfer. What a look-up puts into those that aren't shown travels with the document. */
export function generateForm(): RurForm {
  const controls = names.map((name) => [name, new FormControl<RurValue>(null)] as const);
  const form: RurForm = new FormGroup(Object.fromEntries(controls) as RurForm['controls']);
  for (const name of ['accId', 'amount', 'description'] as const)
    form.controls[name].addValidators(Validators.required);
  return form;
}

const nameIsComplete: ValidatorFn = ({ touched, parent }: AbstractControl) =>
  touched && nameParts.some((name) => parent?.get(name)?.invalid) ? { name: true } : null;

/**
 * Refuses what was pasted into a field and is too long for it. What the bank has told, in a favourite or a scanned code,
 * stays as it is.
 */
export const fitsField =
  (fieldOf: () => PaymentFormField | undefined): ValidatorFn =>
  ({ dirty, value }) => {
    const field = fieldOf();
    const { longest = Infinity } = (field && maskOf(field)) ?? {};
    return dirty && String(value ?? '').length > longest ? { maxlength: true } : null;
  };

const atLeast = (length: number): ValidatorFn[] => [Validators.required, Validators.minLength(length)];

/** What must be filled in for a transfer to people or organisations. */
export function initForm({ controls }: RurForm, type: CorrType, direction: CorrDirection): void {
  const { required } = Validators;
  const isPerson = type !== 'ul';
  const isNamed = isPerson && direction === 1;
  const rules: Partial<Record<RurControl, ValidatorFn | ValidatorFn[] | null>> = {
    corrAccNumber: direction < 3 ? (isPerson ? atLeast(20) : required) : null,
    corrCardNumber: direction === 3 ? (isPerson ? atLeast(16) : required) : null,
    corrPhone: direction === 4 && isPerson ? atLeast(15) : null,
    corrBankBik: direction === 1 ? required : null,
    fio: isNamed ? [required, nameIsComplete] : null,
    corrFirstname: isNamed ? required : null,
    corrSecondname: isNamed ? required : null,
  };
  for (const [name, rule] of Object.entries(rules)) {
    const control = controls[name as RurControl];
    control.setValidators(rule);
    control.updateValueAndValidity();
  }
}

/** A field that is put together from others, and shown in their place. */
export function join({ controls }: RurForm, whole: RurControl, parts: readonly RurControl[], separator: string): void {
  const values = parts.map((part) => controls[part].value).filter(Boolean);
  const text = values.join(separator) || null;
  if (text === controls[whole].value) return;
  controls[whole].markAsTouched();
  controls[whole].setValue(text);
}
