import type { PaymentDetailItem } from './payment-details.types';
import { conformToMask, type TextMask } from './masks';
import { readDecimal, sumMoney } from './money';

export type { PaymentDetailItem };

export interface PaymentDetails {
  details: PaymentDetailItem[];
  totalAmount?: PaymentDetailItem;
}

export interface AmountFieldInfo {
  controlName: string;
  currencyCode: string;
  /** This field's value is the total. */
  total?: boolean;
}

export interface CommissionInfo {
  /** Control name of the row after which the commission is shown. */
  afterFieldName: string;
  name?: string;
  amount: string | number;
  currencyCode: string;
}

interface Option {
  readonly value?: unknown;
  readonly caption?: string;
}

/** What the rows need of a payment form's field. */
export interface DetailField {
  readonly controlName?: string;
  readonly type: string;
  readonly onlyModalForm?: boolean;
  title(): string;
  options(): readonly (string | Option)[] | undefined;
  textMask(): TextMask | TextMask['mask'] | undefined;
  additionalInfo(): readonly { readonly title: string; readonly value?: string }[] | null | undefined;
}

const listTypes = new Set(['select', 'invert-list', 'invert-list-virtual-scroll']);

/** The rows and the total that the customer checks before he confirms a payment. */
export function generateDetailsForPayment(
  fields: readonly DetailField[],
  values: Readonly<Record<string, unknown>>,
  amountFields: readonly AmountFieldInfo[],
  commission?: CommissionInfo | null,
  commissionField?: string | null,
): PaymentDetails {
  const details: PaymentDetailItem[] = [];
  for (const field of fields) {
    const { controlName = '' } = field;
    const value = values[controlName];
    // False may be a choice: "обычный" against "срочный".
    if ((!value && value !== false) || field.onlyModalForm) continue;
    const name = field.title();
    const options = listTypes.has(field.type) ? (field.options() ?? []) : [];
    if (options.length && typeof options[0] !== 'string') {
      // Some lists give the form a number as text.
      const option = (options as readonly Option[]).find((one) => String(one.value) === String(value));
      if (option || value) details.push({ name, value: option?.caption || value });
      continue;
    }
    if (!value || field.type === 'checkbox') continue;
    const amount = amountFields.find((one) => one.controlName === controlName);
    details.push({
      name,
      value: amount ? value : shownValue(controlName, value, field.textMask()),
      ...(amount && { currencyCode: amount.currencyCode }),
    });
    if (commission?.afterFieldName === controlName) {
      const { amount, currencyCode } = commission;
      details.push({ name: commission.name || 'Комиссия', value: amount, currencyCode });
    }
    for (const info of field.additionalInfo() ?? []) details.push({ name: info.title, value: info.value });
  }
  const total = amountFields.find((one) => one.total);
  if (!total) return { details };
  const entered = values[total.controlName];
  const fee = commission ? commission.amount : commissionField ? values[commissionField] : undefined;
  const withFee = !!commission || (!!commissionField && !!values[commissionField]);
  return {
    details,
    totalAmount: {
      name: withFee ? 'Итого с учетом комиссии' : 'Итого',
      value: withFee ? readDecimal(sumMoney(entered, fee)) : entered,
      currencyCode: total.currencyCode,
    },
  };
}

function shownValue(controlName: string, value: unknown, textMask: TextMask | TextMask['mask'] | undefined): unknown {
  const { mask, guide }: TextMask =
    textMask && typeof textMask === 'object' && 'mask' in textMask ? textMask : { mask: textMask || false };
  const text = String(value);
  if (controlName === 'corrPhone') {
    if (mask) return conformToMask(text.length === 11 && text.startsWith('7') ? text.slice(1) : text, mask);
    return text.length === 10 ? `+7 (${text.slice(0, 3)}) ${text.slice(3, 6)}-${text.slice(6)}` : value;
  }
  return mask ? conformToMask(text, mask, guide) : value;
}
