import { currencySymbol } from '@app/core/utils/currencies';
import { dayText, formatLongDate, momentText } from '@app/core/utils/dates';
import { AmountPipe, unknownSum } from './amount.pipe';

export const formatAmount = (value: unknown, digits = 2, separator = ' '): string =>
  new AmountPipe().transform(value, digits, separator);

/** A sum with the sign of its currency: "1 234,50 ₽". One that can't be read is "—". */
export function formatMoney(value: unknown, currency?: string | number | null, space = ' '): string {
  const amount = formatAmount(value, 2, space);
  return amount === unknownSum ? amount : [amount, currencySymbol(currency)].filter(Boolean).join(space);
}

/** `formatMoney` for a sum that must not break across lines. */
export const unbrokenSum = (value: unknown, currency?: string | number | null): string =>
  formatMoney(value, currency, '\u00a0');

/** "05.03.2027", or "05.03.2027 10:00". A text that is no date is shown as it came. */
export const formatShortDate = (value: unknown, withTime = false): string =>
  withTime ? momentText(value) : dayText(value);

/** "Ближайший платёж 5 марта 2027: 1 234,50 ₽" */
export const nextPaymentText = (day: unknown, sum: string): string =>
  `${['Ближайший платёж', formatLongDate(day)].filter(Boolean).join(' ')}: ${sum}`;
