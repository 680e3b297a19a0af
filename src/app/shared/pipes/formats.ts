import { formatDate } from '@angular/common';
import { currencySymbol } from '@app/core/utils/currencies';
import { readSum } from '@app/core/utils/money';
import { AmountPipe } from './amount.pipe';

export const formatAmount = (value: unknown, digits = 2, separator = ' '): string =>
  new AmountPipe().transform(value, digits, separator);

/** A sum with the sign of its currency: "1 234,50 ₽". One that can't be read is "—". */
export function formatMoney(value: unknown, currency?: string | number | null): string {
  const sum = readSum(value);
  return Number.isNaN(sum) ? '—' : [formatAmount(sum), currencySymbol(currency)].filter(Boolean).join(' ');
}

export const formatShortDate = (value: string | number | Date | null | undefined): string =>
  value ? formatDate(value, 'dd.MM.yyyy', 'en-US') : '';
