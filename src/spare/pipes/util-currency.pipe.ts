import { Injectable, Pipe, type PipeTransform } from '@angular/core';

export const CurrencySymbol = { USD: '$', RUR: '₽', EUR: '€', UAH: '₴' } as const;

const currencies = [
  { letters: 'RUR', codes: ['810', '643'], symbol: CurrencySymbol.RUR },
  { letters: 'USD', codes: ['840'], symbol: CurrencySymbol.USD },
  { letters: 'EUR', codes: ['978'], symbol: CurrencySymbol.EUR },
  { letters: 'UAH', codes: ['980'], symbol: CurrencySymbol.UAH },
];

/** The symbol of a currency, or its letters. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'utilCurrency' })
export class UtilCurrencyPipe implements PipeTransform {
  transform<T>(code: T, iso = false): string | T {
    const currency = currencies.find(({ letters, codes }) => [letters, ...codes].includes(String(code)));
    if (currency) return iso ? currency.letters : currency.symbol;
    if (code === 'all') return CurrencySymbol.RUR;
    return Number(code) ? '' : code;
  }
}
