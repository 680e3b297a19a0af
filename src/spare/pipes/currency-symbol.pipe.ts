import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import { currencySymbol } from '@app/core/utils/currencies';

/** The symbol of a currency, named by its letters or its number. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'currencySymbol' })
export class CurrencySymbolPipe implements PipeTransform {
  transform(currency: string | number | null | undefined): string {
    return currencySymbol(currency);
  }
}
