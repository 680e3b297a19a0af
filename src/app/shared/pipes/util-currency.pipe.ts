import { Injectable, Pipe, type PipeTransform } from '@angular/core';

export const CurrencySymbol = { USD: '$', RUR: '₽', EUR: '€', UAH: '₴' } as const;

const currencies = [
  { codes: ['RUR', '810', '643'], symbol: CurrencySymbol.RUR },
  { codes: ['USD', '840'], symbol: CurrencySymbol.USD },
  { codes: ['EUR', '978'], symbol: CurrencySymbol.EUR },
  { codes: ['UAH', '980'], symbol: CurrencySymbol.UAH },
];

/**
 * The symbol of a currency, or its letters.
 * @spare
 */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'utilCurrency' })
export class UtilCurrencyPipe implements PipeTransform {
  transform<T>(code: T, iso = false): string | T {
    const currency = currencies.find(({ codes }) => codes.includes(String(code)));
    if (currency) return iso ? currency.codes[0] : currency.symbol;
    if (code === 'all') return CurrencySymbol.RUR;
    return Number(code) ? '' : code;
  }
}
