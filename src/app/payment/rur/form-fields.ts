import { type InputMask, masks, type TextMask } from '@app/core/utils/masks';
import {
  paymentFormField,
  type PaymentFormField,
  type PaymentFormFieldSetup,
  type PaymentFormOption,
} from '@app/documents/payment-form.types';
import { type CorrDirection, type CorrType, isGovTransfer, isNalogOrGisTransfer } from '../rur.types';

const digits = { type: 'input', numberKeyboard: true } as const;
const account = { ...digits, textMask: { mask: masks.account, guide: false }, removeSpaces: true } as const;
/** What is pasted isn't cut to the length of the code: `fitsField` refuses it. */
export const upTo = (longest: number, mask: InputMask = masks.freeNumber): TextMask => ({ mask, longest });
const asTyped = (text: string): string => text;
const select = { type: 'select', options: [] } as const;
const autocomplete = { type: 'autocomplete', options: [] } as const;
const namePart = { ...autocomplete, onlyModalForm: true, isCustomFilter: true } as const;

/** Who really pays, and who really gets the money. */
const payerTypes = [
  { value: 1, caption: 'Физическое лицо' },
  { value: 2, caption: 'Юридическое лицо' },
  { value: 3, caption: 'Индивидуальный предприниматель' },
  { value: 4, caption: 'Иное лицо' },
] as const;

/** The fields of a ruble transfer, in their order. The numbers in some titles are those of the payment order. */
export function getFormFields(
  type: CorrType,
  direction: CorrDirection,
  is58NFZEnabled = false,
  ndsTypes: readonly PaymentFormOption[] = [],
): PaymentFormField[] {
  const is = (one: CorrType): boolean => one === type;
  const [ip, ul, nalog, tamozh, gis] = [is('ip'), is('ul'), is('nalog'), is('tamozh'), is('gis_gmp')];
  const budget = isGovTransfer(type);
  const fz = is58NFZEnabled && isNalogOrGisTransfer(type);
  const named = ip || (type === 'fl' && direction === 1);
  const firm = ul || budget;

  const when = (condition: boolean, ...fields: PaymentFormFieldSetup[]): PaymentFormFieldSetup[] =>
    condition ? fields : [];
  return [
    ...when(budget, { controlName: 'inn', title: 'ИНН плательщика', ...digits, textMask: upTo(12) }),
    ...when(
      gis,
      { controlName: 'gisGmpDoccode', title: 'Вид документа, подтверждающего личность', ...select },
      { controlName: 'gisGmpDocnum', title: 'Номер документа', type: 'input', textMask: upTo(15, masks.code) },
    ),
    ...when(
      fz,
      { controlName: 'isThirdParty', title: 'Перевод за 3-е лицо', type: 'checkbox', cssClass: 'no-margin-bottom' },
      {
        controlName: 'factId',
        title: 'Тип фактического плательщика',
        type: 'select',
        options: payerTypes,
        isHidden: true,
      },
      { controlName: 'factPayerName', title: 'Наименование фактического плательщика', type: 'input', isHidden: true },
      {
        controlName: 'factInn',
        title: 'ИНН фактического плательщика',
        ...digits,
        textMask: upTo(12),
        isHidden: true,
      },
      {
        controlName: 'factKpp',
        title: 'КПП фактического плательщика',
        ...digits,
        textMask: upTo(9),
        isHidden: true,
      },
    ),
    ...when(
      gis && fz,
      {
        controlName: 'factDoccode',
        title: 'Вид документа, подтверждающего личность фактического плательщика',
        ...select,
        isHidden: true,
      },
      { controlName: 'factDocnum', title: 'Номер документа фактического плательщика', type: 'input', isHidden: true },
    ),
    ...when(direction === 1, {
      controlName: 'corrBankBik',
      title: 'БИК банка получателя',
      type: 'bik',
      textMask: upTo(9, masks.code),
    }),
    ...when(direction === 1 && budget, {
      controlName: 'corrBankRuAccId',
      title: 'Кор. счет банка получателя',
      ...autocomplete,
      onlyOptions: true,
      isHidden: true,
    }),
    ...when(direction === 3, {
      controlName: 'corrCardNumber',
      title: 'Номер карты',
      ...digits,
      textMask: { mask: masks.card, guide: false },
      removeSpaces: true,
      cardScan: 'primary',
    }),
    ...when(direction === 4, {
      controlName: 'corrPhone',
      title: 'Номер телефона получателя',
      ...autocomplete,
      listLength: 500,
      textMask: { mask: masks.phone, guide: false },
      removeSpaces: true,
      removeSpacesOrDots: true,
      tip: "Номер телефона вводится без '8'\n",
      fieldType: 'phone',
    }),
    ...when(direction < 3, { controlName: 'corrAccNumber', title: 'Счет получателя', ...account }),
    ...when(ip, { controlName: 'corrInn', title: 'ИНН получателя', ...digits, textMask: upTo(12) }),
    ...when(
      named,
      {
        controlName: 'fio',
        title: 'ФИО получателя',
        type: 'input',
        onlyMainForm: true,
        parts: ['corrFirstname', 'corrSecondname', 'corrLastname'],
      },
      { controlName: 'corrFirstname', title: 'Фамилия получателя', ...namePart },
      { controlName: 'corrSecondname', title: 'Имя получателя', ...namePart },
      { controlName: 'corrLastname', title: 'Отчество получателя', ...namePart },
    ),
    ...when(
      firm,
      {
        controlName: 'corrInn',
        title: 'ИНН получателя',
        ...(budget || direction === 1 ? autocomplete : { type: 'input' }),
        numberKeyboard: true,
        textMask: upTo(10),
        removeSpaces: true,
        isCustomFilter: true,
      },
      { controlName: 'corrFullname', title: 'Наименование получателя', type: 'input' },
      { controlName: 'corrKpp', title: 'КПП получателя', ...digits, textMask: upTo(9, masks.code) },
    ),
    ...when(
      gis && fz,
      {
        controlName: 'isFactCorr',
        title: 'Указать фактического получателя (при наличии)',
        type: 'checkbox',
        cssClass: 'no-margin-bottom',
      },
      { controlName: 'corrFactFullname', title: 'Наименование фактического получателя', type: 'input', isHidden: true },
      {
        controlName: 'corrFactInn',
        title: 'ИНН фактического получателя',
        ...digits,
        textMask: upTo(10),
        isHidden: true,
      },
      {
        controlName: 'corrFactKpp',
        title: 'КПП фактического получателя',
        ...digits,
        textMask: upTo(9),
        isHidden: true,
      },
      {
        controlName: 'corrFactPersonalAccNumber',
        title: 'Лицевой счёт фактического получателя',
        type: 'input',
        removeSpaces: true,
        isHidden: true,
      },
    ),
    ...when(
      budget,
      { controlName: 'uin', title: 'УИН', type: 'input', textMask: upTo(25, masks.code), removeSpaces: true },
      { controlName: 'stat', title: 'Статус составителя (101)', ...select, numberKeyboard: true, maxLength: 2 },
    ),
    ...when(fz, {
      controlName: 'paymentIdKnpa',
      title: 'Код платежа по исполнительному производству',
      type: 'input',
      textMask: upTo(4, asTyped),
      isHidden: true,
    }),
    ...when(
      budget,
      { controlName: 'kbk', title: 'КБК (104)', ...autocomplete, numberKeyboard: true, textMask: upTo(20, masks.code) },
      { controlName: 'okato', title: 'ОКТМО (105) ', ...digits, textMask: upTo(8) },
    ),
    ...when(nalog || tamozh, { controlName: 'ground', title: 'Основание платежа (106)', ...select, maxLength: 2 }),
    ...when(
      nalog,
      {
        controlName: 'fullTax',
        title: 'Налоговый период (107)',
        type: 'input',
        onlyMainForm: true,
        parts: ['tax1', 'tax2', 'tax3'],
      },
      { controlName: 'tax1', title: 'Налоговый период (107)', ...autocomplete, maxLength: 2, onlyModalForm: true },
      { controlName: 'tax2', title: 'Номер месяца (ММ)', ...digits, maxLength: 2, onlyModalForm: true },
      { controlName: 'tax3', title: 'Год (ГГГГ)', ...digits, maxLength: 4, onlyModalForm: true },
    ),
    ...when(tamozh, { controlName: 'tax1', title: 'Код таможенного органа (107)', ...digits, textMask: upTo(8) }),
    ...when(
      nalog || tamozh,
      { controlName: 'taxdocnum', title: 'Номер документа (108)', type: 'input', textMask: upTo(15, asTyped) },
      {
        controlName: 'taxdocdate',
        title: 'Дата документа (109)',
        ...digits,
        textMask: { mask: masks.date, guide: false },
      },
    ),
    ...when(!!ndsTypes.length, { controlName: 'ndsTypeId', title: 'НДС', type: 'select', options: ndsTypes }),
    { controlName: 'description', title: 'Назначение платежа', type: 'textarea' } as const,
    {
      controlName: 'amount',
      title: 'Сумма перевода',
      type: 'amount',
      textMask: masks.amount,
      isCommission: true,
    } as const,
  ].map(paymentFormField);
}
