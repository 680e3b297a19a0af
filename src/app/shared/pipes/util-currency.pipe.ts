import { Injectable, Pipe, type PipeTransform } from '@angular/core';

const currencies = [
  { codes: ['RUR', '810', '643'], symbol: '₽' },
  { codes: ['USD', '840'], symbol: '$' },
  { codes: ['EUR', '978'], symbol: '€' },
  { codes: ['UAH', '980'], symbol: '₴' },
];

/** The symbol of a currency, or its letters. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'utilCurrency' })
export class UtilCurrencyPipe implements PipeTransform {
  transform<T>(code: T, iso = false): string | T {
    const currency = currencies.find(({ codes }) => codes.includes(String(code)));
    if (currency) return iso ? currency.codes[0] : currency.symbol;
    if (code === 'all') return '₽';
    return Number(code) ? '' : code;
  }
}
