import { currencySymbol } from '@app/core/utils/currencies';
import { sameCurrency } from '@app/core/utils/money';
import type { ConversionAnswer } from '@app/documents/payments.types';

/** Numeric codes of what is given and of what comes in. */
export interface CurrencyPair {
  readonly debit: string;
  readonly credit: string;
}

const isRubles = (code: string): boolean => sameCurrency(code, '643');

/** "1 $ = 79.45 ₽", as the bank tells it: with rubles in the pair, the other currency stands first. */
export function rateText({ debit, credit }: CurrencyPair, { scale, rate }: ConversionAnswer): string {
  const [one, other] = isRubles(debit) && !isRubles(credit) ? [credit, debit] : [debit, credit];
  return `${scale || 1} ${currencySymbol(one)} = ${rate} ${currencySymbol(other)}`;
}
