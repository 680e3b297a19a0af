import { currencies, type CurrencyInfo } from '@app/core/utils/currencies';

/** The forint has no sign of its own: the screens write its letters. */
const withSign = currencies.filter(({ iso }) => iso !== 'HUF');

const by = (key: 'iso' | 'code' | 'symbol'): Readonly<Record<string, CurrencyInfo>> =>
  Object.fromEntries(withSign.map((currency) => [currency[key], currency]));

export class CurrencyUtils {
  static readonly CURRENCY_ISO_TYPES = by('iso');
  static readonly CURRENCY_CODE_TYPES = by('code');
  static readonly CURRENCY_SYMBOL_TYPES = by('symbol');
}
