import { Injectable, Pipe, type PipeTransform } from '@angular/core';

const symbols: Record<number, string> = { 810: '₽', 643: '₽', 840: '$', 978: '€', 826: '£', 348: 'HUF' };

/** The symbol of a numeric currency code. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'cardCurrency' })
export class CardCurrencyPipe implements PipeTransform {
  transform(code: string | number | null | undefined): string {
    return symbols[Number(code)] ?? String(code ?? '');
  }
}
