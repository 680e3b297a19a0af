import { CardCurrencyPipe } from './card-currency.pipe';
import { CurrencyCodePipe } from './currency-code.pipe';

/** "USD" as "$". */
export const formatCurrencyCode = (code: string | null | undefined): string =>
  new CardCurrencyPipe().transform(new CurrencyCodePipe().transform(code));
