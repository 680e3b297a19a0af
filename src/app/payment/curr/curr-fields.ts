import { masks } from '@app/core/utils/masks';
import { type PaymentFormField, type PaymentFormFieldSetup, paymentFormField } from '@app/documents/payment-form.types';
import type { CurrControl } from '../curr.types';

const sum = { type: 'amount', numberKeyboard: true, textMask: masks.amount, removeSpaces: true } as const;
const code = {
  type: 'autocomplete',
  title: 'Код страны',
  numberKeyboard: true,
  onlyOptions: true,
  options: [],
} as const;
const swift = { type: 'autocomplete', title: 'SWIFT', textMask: masks.swift, options: [] } as const;
const number = { type: 'input', numberKeyboard: true, removeSpaces: true } as const;

// The last letter of "Наименованиe" is a Latin "e": the texts are agreed letter by letter.
const fields = {
  payAmount: { title: 'Сумма платежа (списания)', ...sum, isCommission: true },
  isMultiCurr: { title: 'Мультивалютный перевод', type: 'checkbox' },
  amount: { title: 'Сумма платежа', ...sum },
  currCode: { title: 'Валюта', type: 'select' },
  currRate: { title: 'Курс', ...sum, textMask: masks.rate },
  isBankCurrRate: { title: 'Курс банка', type: 'checkbox' },
  commissionType: { title: 'Тип комиссии', type: 'select' },
  chargesAccId: { title: 'Счёт списания комиссии', type: 'products-slider' },
  chargesConvAccId: { title: 'Счёт списания комиссии за конверсию', type: 'products-slider' },
  corrIban: { title: 'IBAN бенефициара*', type: 'autocomplete', textMask: masks.iban, options: [] },
  corrAccNumber: { title: 'Счёт получателя', ...number, textMask: masks.account },
  corrCardNumber: { title: 'Номер карты получателя', ...number, textMask: masks.card, cardScan: 'primary' },
  corrFullname: { title: 'Наименованиe бенефициара', type: 'input' },
  corrBankBik: { title: 'БИК банка получателя', type: 'bik', textMask: { mask: masks.code, longest: 9 } },
  corrCountryCode: { ...code },
  corrPlace: { title: 'Населённый пункт', type: 'input' },
  corrAddress: { title: 'Адрес', type: 'input' },
  corrBankSwift: { ...swift },
  corrBankName: { title: 'Наименованиe банка бенефициара', type: 'input' },
  corrBankCountryCode: { ...code },
  corrBankPlace: { title: 'Населённый пункт', type: 'input' },
  corrBankAddress: { title: 'Адрес', type: 'input' },
  beneficiaryResidentRus: { title: 'Бенефициар является резидентом РФ**', type: 'checkbox' },
  beneficiaryLegalEntity: { title: 'Бенефициар является юридическим лицом***', type: 'checkbox' },
  intermediaryBankSwift: { ...swift },
  intermediaryBankName: { title: 'Наименованиe банка-посредника', type: 'input' },
  intermediaryBankCountryCode: { ...code },
  intermediaryBankPlace: { title: 'Населённый пункт', type: 'input' },
  intermediaryBankAddress: { title: 'Адрес', type: 'input' },
  corrIbanIntermediary: {
    title: 'Корр. счет банка бенефициара в банке-посреднике',
    type: 'input',
    removeSpaces: true,
  },
  description: { title: 'Назначение платежа', type: 'textarea' },
  otherInformationForBank: { title: 'Другие сведения для банка', type: 'textarea' },
  notBusinessActivities: {
    title: 'Данная операция не связана с осуществлением предпринимательской деятельности **',
    type: 'checkbox',
  },
  mt103FullPay: {
    title: 'FULLPAY/платеж в полной сумме – гарантирует получение бенефициаром полной суммы платежа.',
    type: 'checkbox',
  },
} satisfies Partial<Record<CurrControl, PaymentFormFieldSetup>>;

export type CurrFieldName = keyof typeof fields;
export const currControls = ['accId', 'agreeRules', ...Object.keys(fields)] as readonly CurrControl[];
export type CurrFields = Readonly<Record<CurrFieldName, PaymentFormField>>;

export const currFields = (): CurrFields =>
  Object.fromEntries(
    Object.entries(fields).map(([controlName, setup]) => [controlName, paymentFormField({ controlName, ...setup })]),
  ) as CurrFields;

const title = (text: string): PaymentFormField => paymentFormField({ type: 'title', title: text });

export const currTitles = {
  beneficiary: title('Бенефициар'),
  bank: title('Банк бенефициара'),
  intermediary: title('Банк-посредник'),
  details: title('Детали платежа'),
};
