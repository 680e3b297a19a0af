export interface CurrencyInfo {
  readonly iso: string;
  readonly code: string;
  readonly symbol: string;
  readonly order: number;
}

const currencies: readonly CurrencyInfo[] = (
  [
    ['RUB', '643', '₽'],
    ['RUR', '810', '₽'],
    ['USD', '840', '$'],
    ['EUR', '978', '€'],
    ['GBP', '826', '£'],
    ['CNY', '156', '¥'],
    ['UAH', '980', '₴'],
    ['TRY', '949', '₺'],
    ['KZT', '398', '₸'],
    ['KGS', '417', 'с'],
    ['TJS', '972', 'SM'],
    ['BYN', '933', 'Br'],
    ['AMD', '051', '֏'],
    ['INR', '356', '₹'],
    ['AED', '784', 'DH'],
    ['MZN', '943', 'MT'],
  ] as const
).map(([iso, code, symbol], index) => ({ iso, code, symbol, order: index + 1 }));

const by = (key: 'iso' | 'code' | 'symbol'): Readonly<Record<string, CurrencyInfo>> =>
  Object.fromEntries(currencies.map((currency) => [currency[key], currency]));

export class CurrencyUtils {
  static readonly CURRENCY_ISO_TYPES = by('iso');
  static readonly CURRENCY_CODE_TYPES = by('code');
  static readonly CURRENCY_SYMBOL_TYPES = by('symbol');
}
