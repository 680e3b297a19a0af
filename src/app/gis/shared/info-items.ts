import { formatExpiredDiscount, formatTaxOrLegal } from '@app/core/utils/charge-texts';
import { currencySymbol } from '@app/core/utils/currencies';
import { dayText, momentText } from '@app/core/utils/dates';
import { readDecimal } from '@app/core/utils/money';
import { rowsOf, sbp, state, type Row } from '@app/documents/shared/document-rows';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';

type InfoValue = InfoListItem['value'];

/** One row of what is told about a charge, or about the document that pays it. */
export interface InfoFieldConfig {
  title: string;
  /** Of several fields the last that is set. */
  key: string | readonly string[];
  pipe?: 'date' | 'timestamp' | 'amount' | 'status' | 'procent';
  /** The pages of a single charge tell the seconds, too. */
  pipeFormat?: 'DD.MM.YYYY HH:mm:ss';
  /** Makes the value of the fields in `mapArgs`, where the document has none under `key`. */
  mapFunction?: (...values: (string | undefined)[]) => string | undefined;
  mapArgs?: readonly string[];
  /** The made value comes first. */
  mapPriority?: boolean;
}

/** A document passes through these moments in this order. */
const operationDate = ['changeStamp', 'executeStamp', 'declineStamp'];

const accountField: InfoFieldConfig = { title: 'Счет списания', key: 'accNumber' };

/** All rows of a charge's payment. Before the payment some are left out. */
const chargeFields = (): InfoFieldConfig[] => [
  accountField,
  { title: 'УИН', key: 'uin' },
  {
    title: 'Постановление для основания начисления',
    key: 'taxOrLegal',
    mapFunction: formatTaxOrLegal,
    mapArgs: ['legalAct', 'taxdocnum'],
  },
  {
    title: 'Категория',
    key: 'category',
    mapFunction: chargeCategoryCaption,
    mapArgs: ['category'],
    mapPriority: true,
  },
  { title: 'Дата и время проезда', key: 'offenseDate', pipe: 'timestamp', pipeFormat: 'DD.MM.YYYY HH:mm:ss' },
  { title: 'Место (маршрут) проезда', key: 'offensePlace' },
  { title: 'Дата начисления', key: 'invoiceDate', pipe: 'date' },
  { title: 'УПНО', key: 'uip' },
  { title: 'Назначение платежа', key: 'description' },
  { title: 'Срок оплаты', key: 'paymentTerm', pipe: 'date' },
  { title: 'Получатель', key: 'corrFullname' },
  { title: 'ИНН получателя', key: 'corrInn' },
  { title: 'КПП получателя', key: 'corrKpp' },
  { title: 'Счет получателя', key: 'corrAccNumber' },
  { title: 'БИК получателя', key: 'corrBankBik' },
  { title: 'Банк получателя', key: 'corrBankName' },
  { title: 'Кор. счет банка получателя', key: 'corrBankCorrAccount' },
  { title: 'ФИО/Наименование фактического плательщика', key: 'invoicePayerName' },
  { title: 'ФИО/Наименование фактического плательщика', key: 'factFullname' },
  { title: 'ИНН фактического плательщика', key: 'factInn' },
  { title: 'КПП фактического плательщика', key: 'factKpp' },
  { title: 'Тип идентификатора плательщика', key: 'payerIdentifierTypeName' },
  { title: 'Идентификатор плательщика', key: 'payerIdentifier' },
  { title: 'Сумма начисления', key: 'amountOriginal', pipe: 'amount' },
  { title: 'Размер скидки', key: 'discountSize', pipe: 'procent' },
  { title: 'Срок действия скидки', key: 'discountDate', pipe: 'date' },
  {
    title: 'Размер предыдущей скидки',
    key: 'oldDiscount',
    mapFunction: formatExpiredDiscount,
    mapArgs: ['oldDiscountSize', 'oldDiscountDate'],
  },
  { title: 'Сумма платежа', key: 'amount', pipe: 'amount' },
  { title: 'Комиссия', key: 'comissionAmount', pipe: 'amount' },
  { title: 'Итого к оплате', key: 'amountAll', pipe: 'amount' },
  { title: 'Дата операции', key: operationDate, pipe: 'timestamp' },
  { title: 'Идентификатор операции', key: 'bizmsgid' },
  { title: 'Статус', key: 'statusCaption', pipe: 'status' },
];

const qrFields = (sumTitle: string): InfoFieldConfig[] => [
  accountField,
  { title: 'Наименование ТСП', key: 'corrBrandname' },
  { title: 'Наименование юридического лица - получателя', key: 'corrFullname' },
  { title: 'Банк получателя', key: 'corrBankName' },
  { title: 'ИНН получателя', key: 'corrInn' },
  { title: 'Назначение платежа', key: 'sbpComment' },
  { title: 'УИН', key: 'uin' },
  { title: 'Дата начисления', key: 'invoiceDate', pipe: 'date' },
  { title: 'ФИО/Наименование фактического плательщика', key: 'factFullname' },
  { title: 'ИНН фактического плательщика', key: 'factInn' },
  { title: 'КПП фактического плательщика', key: 'factKpp' },
  { title: sumTitle, key: 'amount', pipe: 'amount' },
  { title: 'Комиссия', key: 'comissionAmount', pipe: 'amount' },
  { title: 'Итого с учетом комиссии', key: 'amountAll', pipe: 'amount' },
  { title: 'Дата операции', key: operationDate, pipe: 'timestamp' },
  { title: 'Идентификатор операции', key: 'sbpFpMessageId' },
  { title: 'Статус', key: 'statusCaption', pipe: 'status' },
];

/** These fields are known only after the payment. */
const ofPayment: readonly InfoFieldConfig['key'][] = [
  ...['accNumber', 'uip', 'amount', 'amountAll', 'bizmsgid', 'sbpFpMessageId', 'statusCaption'],
  operationDate,
];
const isKnownBefore = ({ key }: InfoFieldConfig): boolean => !ofPayment.includes(key);

/** The rows of a charge. */
export const gisInvoiceInfoFields = (): InfoFieldConfig[] => chargeFields().filter(isKnownBefore);

/** The rows of a charge and of the account that is going to pay it. */
export const gisInvoicePaymentInfoFields = (): InfoFieldConfig[] => [accountField, ...gisInvoiceInfoFields()];

/** The rows of the document that pays a charge. */
export const gisInvoiceResultFields = chargeFields;

interface QrCharge {
  readonly sbpScenario?: unknown;
}

/** The payer of this code says himself how much he pays. */
export const isOpenSum = ({ sbpScenario }: QrCharge): boolean => sbpScenario === 'C2G_OPEN_SUM';

/** The rows of a government QR code. */
export function qrSbpInvoiceInfoFields(document: QrCharge): InfoFieldConfig[] {
  const fields = qrFields('Сумма начисления');
  const amount = fields.filter(({ key }) => key === 'amount' && !isOpenSum(document));
  return [...fields.filter((field) => isKnownBefore(field) && field.key !== 'corrBankName'), ...amount];
}

/** The rows of the document that pays a government QR code. */
export const qrSbpInvoiceResultFields = (document: QrCharge): InfoFieldConfig[] =>
  qrFields(isOpenSum(document) ? 'Сумма платежа' : 'Сумма начисления');

/** Only toll roads have a category with a name. */
export function chargeCategoryCaption(category = ''): string | undefined {
  const captions: Readonly<Record<string, string | undefined>> = {
    TRNS0001: 'Проезд по платной дороге',
    TRNS0002: 'Задолженность за проезд по платной дороге',
  };
  return captions[category];
}

export function readInfoValue(document: object, key: InfoFieldConfig['key']): InfoValue {
  const record = document as Readonly<Record<string, InfoValue>>;
  return typeof key === 'string' ? record[key] : key.map((one) => record[one]).findLast(Boolean);
}

/** The value of a row as the bank has it. */
function rawInfoValue(document: object, field: InfoFieldConfig): InfoValue {
  const { key, mapFunction, mapArgs = [], mapPriority } = field;
  const sent = readInfoValue(document, key);
  if (!mapFunction || (sent && !mapPriority)) return sent;
  const args = mapArgs.map((arg) => readInfoValue(document, arg) as string | undefined);
  return mapFunction(...args) || sent;
}

/** "20.00" as "20 %"; words as they came. */
export function formatPercent(value: unknown): string {
  if (!value) return '';
  const number = readDecimal(value);
  return Number.isNaN(number) ? String(value) : `${number} %`;
}

/** "Комиссия, ₽". Without a currency the title alone. */
export const amountTitle = (
  title: string,
  { currCodeIso, currCode }: { currCodeIso?: string; currCode?: string },
): string => [title, currencySymbol(currCodeIso || currCode)].filter(Boolean).join(', ');

/** Dates and percentages as the customer reads them, anything else as it is. */
function infoText(value: InfoValue, { pipe, pipeFormat }: InfoFieldConfig, withSeconds = false): InfoValue {
  if (pipe === 'date') return dayText(value);
  if (pipe === 'timestamp') return value && momentText(value, '', withSeconds && !!pipeFormat);
  return pipe === 'procent' ? formatPercent(value) : value;
}

/** A charge, a code or a payment as rows, without those that have no value. */
export const buildInfoItems = (document: object, fields: readonly InfoFieldConfig[]): InfoListItem[] =>
  rowsOf(document, infoRows(fields));

export const infoRows = (fields: readonly InfoFieldConfig[]): Row[] => [sbp, ...fields.map(infoRow)];

function infoRow(field: InfoFieldConfig): Row {
  const { title, pipe } = field;
  if (pipe === 'status') return state(title);
  return (document) => {
    const value = rawInfoValue(document, field);
    return pipe === 'amount'
      ? { title, value, amount: true, currencyCode: document.currCode }
      : { title, value: infoText(value, field) };
  };
}

/** The same for a single charge: the currency stands beside the title, and its page tells the seconds. */
export const chargeRow =
  (field: InfoFieldConfig, withSeconds = false): Row =>
  (document) => {
    const { title, pipe } = field;
    if (pipe === 'status') return state(title, document.docType)(document, undefined);
    const value = rawInfoValue(document, field);
    return pipe === 'amount'
      ? { title: amountTitle(title, document), value, amount: true }
      : { title, value: infoText(value, field, withSeconds) };
  };
