import { FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import { masks } from '@app/core/utils/masks';
import { ptDateValidator } from '@app/core/utils/validators';
import { type PaymentFormField, paymentFormField } from '@app/documents/payment-form.types';
import type { AdditionalCardDocType } from './additional-card.types';

export const textControl = (...validators: ValidatorFn[]): FormControl<string | null> =>
  new FormControl<string | null>(null, validators);

const { required, minLength, maxLength } = Validators;
const wholePhone = minLength('+7(999)999-9999'.length);

/** The person for whom the card is. The bank's names mislead: first comes the surname, then the given name. */
export const thirdPersonForm = () =>
  new FormGroup({
    thirdPersonResident: textControl(),
    thirdPersonFirstname: textControl(required),
    thirdPersonSecondname: textControl(required),
    thirdPersonLastname: textControl(),
    thirdPersonPhone: textControl(required, wholePhone),
    thirdPersonRegAddress: textControl(required),
    thirdPersonBirthdate: textControl(ptDateValidator),
    thirdPersonBirthplace: textControl(required),
    thirdPersonDocCode: textControl(),
    thirdPersonDocser: textControl(maxLength(10)),
    thirdPersonDocnum: textControl(required, maxLength(15)),
    thirdPersonDocdate: textControl(ptDateValidator),
    thirdPersonDocorgan: textControl(required),
    thirdPersonDocorgancode: textControl(minLength(6)),
  });

export type ThirdPerson = ReturnType<typeof thirdPersonForm>['value'];

const heading = (title: string): PaymentFormField =>
  paymentFormField({ type: 'additional-info', additionalInfo: [{ title }] });

const date = { type: 'input', textMask: masks.date, numberKeyboard: true, tip: 'Формат ДД.ММ.ГГГГ' } as const;

export const thirdPersonFields = (docTypes: readonly AdditionalCardDocType[]): PaymentFormField[] => [
  heading('Имя на карте'),
  paymentFormField({
    controlName: 'thirdPersonResident',
    type: 'select',
    title: 'Резидент',
    options: [
      { value: 'true', caption: 'Да' },
      { value: 'false', caption: 'Нет' },
    ],
  }),
  paymentFormField({ controlName: 'thirdPersonFirstname', type: 'input', title: 'Фамилия' }),
  paymentFormField({ controlName: 'thirdPersonSecondname', type: 'input', title: 'Имя' }),
  paymentFormField({ controlName: 'thirdPersonLastname', type: 'input', title: 'Отчество' }),
  paymentFormField({
    controlName: 'thirdPersonPhone',
    type: 'input',
    title: 'Телефон',
    numberKeyboard: true,
    textMask: masks.phone,
    removeSpaces: true,
    tip: "Номер телефона вводится без '8'",
  }),
  paymentFormField({
    controlName: 'thirdPersonRegAddress',
    type: 'input',
    title: 'Адрес регистрации',
    maxLength: 255,
  }),
  heading('Документ'),
  paymentFormField({ controlName: 'thirdPersonBirthdate', title: 'Дата рождения', ...date }),
  paymentFormField({ controlName: 'thirdPersonBirthplace', type: 'input', title: 'Место рождения' }),
  paymentFormField({
    controlName: 'thirdPersonDocCode',
    type: 'select',
    title: 'Документ',
    options: docTypes.map(({ code, description }) => ({ value: code, caption: description })),
  }),
  paymentFormField({
    controlName: 'thirdPersonDocser',
    type: 'input',
    title: 'Серия',
    textMask: { mask: masks.passportSeries, longest: 10 },
  }),
  paymentFormField({
    controlName: 'thirdPersonDocnum',
    type: 'input',
    title: 'Номер',
    textMask: { mask: masks.paper, longest: 15 },
  }),
  paymentFormField({ controlName: 'thirdPersonDocdate', title: 'Дата выдачи', ...date }),
  paymentFormField({ controlName: 'thirdPersonDocorgan', type: 'input', title: 'Кем выдан' }),
  paymentFormField({
    controlName: 'thirdPersonDocorgancode',
    type: 'input',
    title: 'Код подразделения',
    numberKeyboard: true,
    textMask: masks.docOrganCode,
    tip: 'Формат 111-111',
  }),
  heading('О карте'),
];
