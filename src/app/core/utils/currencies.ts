export interface CurrencyInfo {
  readonly iso: string;
  readonly code: string;
  readonly symbol: string;
  readonly order: number;
}

export const currencies: readonly CurrencyInfo[] = (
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
    ['HUF', '348', 'HUF'],
  ] as const
).map(([iso, code, symbol], index) => ({ iso, code, symbol, order: index + 1 }));

/** The sign of a currency, named by its letters or its number; an unknown one as it was named. */
export function currencySymbol(currency: string | number | null | undefined): string {
  const name = String(currency ?? '');
  return currencies.find(({ iso, code }) => name === iso || name === code)?.symbol ?? name;
}
