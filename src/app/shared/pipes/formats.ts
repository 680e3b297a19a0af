import { formatDate } from '@angular/common';
import { CurrencyCodePipe } from '@app/products/shared/currency-code.pipe';
import { AmountPipe } from './amount.pipe';
import { CardCurrencyPipe } from './card-currency.pipe';

export const formatAmount = (value: unknown, digits = 2, separator = ' '): string =>
  new AmountPipe().transform(value, digits, separator);

/** The symbol of a currency, named by its letters or its number. */
export const formatCurrencyCode = (code: string | number | null | undefined): string =>
  new CardCurrencyPipe().transform(new CurrencyCodePipe().transform(code));

export const formatShortDate = (value: string | number | Date | null | undefined): string =>
  value ? formatDate(value, 'dd.MM.yyyy', 'en-US') : '';
