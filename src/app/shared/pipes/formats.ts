import { formatDate } from '@angular/common';
import { AmountPipe } from './amount.pipe';

export const formatAmount = (value: unknown, digits = 2, separator = ' '): string =>
  new AmountPipe().transform(value, digits, separator);

export const formatShortDate = (value: string | number | Date | null | undefined): string =>
  value ? formatDate(value, 'dd.MM.yyyy', 'en-US') : '';
