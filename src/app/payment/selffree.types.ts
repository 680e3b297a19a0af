import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { Product, ShortProductCard } from '@app/accounts/products.types';

/** From where and to where the customer can transfer. */
export interface SelffreeInitData {
  accIdProducts: Product[];
  accIdCards: ShortProductCard[];
  corrAccIdProducts: Product[];
  corrAccIdCards: ShortProductCard[];
  docSettings: DocSetting[];
}

/** `currency` is the one the amount is given in. */
export interface ConversionRequest {
  debit_currency: string;
  credit_currency: string;
  currency: string;
  amount: number;
}

/** In which currency the bank wants a transfer between two currencies to be fixed. */
export interface SelffreeCurrencyMode {
  /** "ANY" leaves it to the customer; "STRONG" and "WEAK" come with the currency. */
  mode: 'ANY' | 'PAYER_ACC' | 'PAYEE_ACC' | 'STRONG' | 'WEAK';
  currency?: string;
}
