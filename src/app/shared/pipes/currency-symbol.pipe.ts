import { inject, Injectable, Pipe, type PipeTransform } from '@angular/core';
import { CurrencyCodePipe } from '@app/products/shared/currency-code.pipe';
import { CardCurrencyPipe } from './card-currency.pipe';

/** The symbol of a currency, named by its letters or its number. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'currencySymbol' })
export class CurrencySymbolPipe implements PipeTransform {
  readonly #code = inject(CurrencyCodePipe);
  readonly #symbol = inject(CardCurrencyPipe);

  transform(currency: string | number | null | undefined): string {
    return this.#symbol.transform(this.#code.transform(currency));
  }
}
