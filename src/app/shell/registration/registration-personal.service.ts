import { Injectable, inject } from '@angular/core';
import { FormControl, FormGroup, Validators, type ValidatorFn } from '@angular/forms';
import { ApiService } from '@app/core/api/api.service';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { digitMask, masks, type InputMask } from '@app/core/utils/masks';
import type { AgreeSettings } from '@app/core/settings/doc-setting.types';
import { paymentFormField, type PaymentFormField } from '@app/documents/payment-form.types';
import type { FieldInfo, RegistrationSettings } from './registration-settings.service';

export interface RegistrationPersonalForm {
  form: FormGroup;
  formFields: PaymentFormField[];
  agreeRules: AgreeSettings;
  captcha: boolean;
}

/** The registration that waits for its code. */
export interface RegistrationAnswer {
  docId: string;
  clientUuid: string;
}

interface Field {
  caption?: string;
  /** Shown by a control of its own, or not at all. */
  hidden?: true;
  phone?: true;
  mask?: InputMask;
  /** The pattern that the whole text must match, and the name of the error when it doesn't. */
  format?: { error: string; pattern: RegExp };
  maxLength?: number;
  cardScan?: string;
  /** Converts the value to what is sent to the bank. */
  send?: (value: string) => string;
}

const digits = (value: string): string => value.replace(/\D/g, '');

const phone = {
  caption: 'Номер телефона',
  phone: true,
  mask: masks.phone,
  send: digits,
} as const satisfies Field;
const phonePattern = /\+7 \(\d{3}\) \d{3}-\d{4}/;

export const cardMask = digitMask('dddd-dddd-dddd-dddd');

const fields: Record<string, Field> = {
  phone: { ...phone, format: { error: 'phone', pattern: phonePattern } },
  phoneSms: { ...phone, format: { error: 'phoneSms', pattern: phonePattern } },
  cardNumber: {
    caption: 'Номер карты',
    mask: cardMask,
    format: { error: 'card', pattern: /\d{4}-\d{4}-\d{4}-\d{4}/ },
    cardScan: 'primary',
    send: digits,
  },
  accNumber: {
    caption: 'Номер счета',
    mask: digitMask('ddddd.ddd.d.ddddddddddd'),
    format: { error: 'acc', pattern: /\d{5}\.\d{3}\.\d\.\d{11}/ },
    send: digits,
  },
  contractNumber: { caption: 'Номер договора', maxLength: 25 },
  docser: { caption: 'Серия паспорта', mask: masks.passportSeries },
  docnum: { caption: 'Номер паспорта', mask: masks.passportNumber },
  agreeRules: { hidden: true },
  captchaEncodedAnswer: { hidden: true },
  captchaAnswer: { hidden: true },
};

/** The field by which the bank finds the customer, for each number of a mode. */
const modeFields = ['cardNumber', 'accNumber', 'contractNumber', 'phoneSms'];
const phoneMode = 3;

/** Groups of fields from the top of the screen; whatever is not named stands in the middle. */
const order: readonly (readonly string[])[] = [
  ['phone'],
  ['cardNumber', 'accNumber', 'contractNumber'],
  [],
  ['agreeRules'],
  ['captchaEncodedAnswer', 'captchaAnswer'],
];
const place = (name: string): number => {
  const found = order.findIndex((group) => group.includes(name));
  return found < 0 ? 2 : found;
};

@Injectable({ providedIn: 'root' })
export class RegistrationPersonalService {
  readonly #api = inject(ApiService);

  getPersonalForm(settings: RegistrationSettings, mode: number): RegistrationPersonalForm {
    const wanted = settings.fields.filter(
      ({ fieldName, show }) => show && !(mode === phoneMode && fieldName === 'phone'),
    );
    const main = modeFields[mode];
    const all = [...wanted, ...(main ? [{ fieldName: main, show: true, required: true }] : [])].sort(
      (one, other) => place(one.fieldName) - place(other.fieldName),
    );
    const names = new Set(all.map(({ fieldName }) => fieldName));
    const controls = all.map((info) => [info.fieldName, new FormControl('', { validators: validatorsOf(info) })]);
    const form = new FormGroup({ ...Object.fromEntries(controls), mode: new FormControl(mode) });
    const agreeRules = names.has('agreeRules') ? settings.agreeRules : { enabled: false };
    if (!agreeRules.enabled) form.get('agreeRules')?.disable();
    return {
      form,
      formFields: all.filter(({ fieldName }) => !fields[fieldName]?.hidden).map(formFieldOf),
      agreeRules,
      captcha: names.has('captchaAnswer') || names.has('captchaEncodedAnswer'),
    };
  }

  async submit(value: Record<string, unknown>): Promise<RegistrationAnswer> {
    const answer = await this.#api.publicPost<(RegistrationAnswer & ApiErrorBody) | null>(
      'rest/public/client_registration',
      prepareSubmitData(value),
    );
    // Without a document there is nothing that a code could confirm.
    if (!answer?.docId || answer.errorCode || answer.errorText || answer.errorMessage) throw answer ?? {};
    return answer;
  }
}

function validatorsOf({ fieldName, required }: FieldInfo): ValidatorFn[] {
  const format = fields[fieldName]?.format;
  return [
    ...(fieldName === 'agreeRules' ? [Validators.requiredTrue] : required ? [Validators.required] : []),
    ...(format
      ? [
          ({ value }: { value: string | null }) =>
            !value || format.pattern.test(value) ? null : { [format.error]: true },
        ]
      : []),
  ];
}

function formFieldOf({ fieldName }: FieldInfo): PaymentFormField {
  const field = fields[fieldName] ?? {};
  return paymentFormField({
    controlName: fieldName,
    title: field.caption ?? '',
    type: 'input',
    fieldType: field.phone && 'phone',
    textMask: field.mask && { mask: field.mask, showMask: field.phone },
    maxLength: field.maxLength,
    cardScan: field.cardScan,
    numberKeyboard: field.phone,
  });
}

/** Without what was left empty and without the signs of the masks. There is one phone, whichever field held it. */
function prepareSubmitData(value: Record<string, unknown>): Record<string, unknown> {
  const filled = Object.entries(value).filter(([, entry]) => entry !== '' && entry !== null);
  return Object.fromEntries(
    filled.map(([name, entry]) => [
      name === 'phone' ? 'phoneSms' : name,
      typeof entry === 'string' ? (fields[name]?.send?.(entry) ?? entry) : entry,
    ]),
  );
}
