import { currencies, type CurrencyInfo } from '../currencies';

const by = (key: 'iso' | 'code' | 'symbol'): Readonly<Record<string, CurrencyInfo>> =>
  Object.fromEntries(currencies.map((currency) => [currency[key], currency]));

export class CurrencyUtils {
  static readonly CURRENCY_ISO_TYPES = by('iso');
  static readonly CURRENCY_CODE_TYPES = by('code');
  static readonly CURRENCY_SYMBOL_TYPES = by('symbol');
}
