import { Pipe, type PipeTransform } from '@angular/core';
import type { CurrencyRate } from '@app/payment/exchange-rates.service';

/** "KZT (за 100)" */
@Pipe({ name: 'currencyName' })
export class CurrencyNamePipe implements PipeTransform {
  transform({ currencyName, currScale }: CurrencyRate): string {
    return Number(currScale) > 1 ? `${currencyName} (за ${currScale})` : currencyName;
  }
}
