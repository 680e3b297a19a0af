import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import { formatCurrencyCode } from './formats';

/** The symbol of a currency, named by its letters or its number. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'currencySymbol' })
export class CurrencySymbolPipe implements PipeTransform {
  transform(currency: string | number | null | undefined): string {
    return formatCurrencyCode(currency);
  }
}
