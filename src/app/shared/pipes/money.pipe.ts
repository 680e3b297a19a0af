import { Pipe, type PipeTransform } from '@angular/core';
import { formatMoney } from './formats';

/** A sum with the sign of its currency: `{{ sum | money: currency }}`. */
@Pipe({ name: 'money' })
export class MoneyPipe implements PipeTransform {
  transform(value: unknown, currency?: string | number | null): string {
    return formatMoney(value, currency);
  }
}
