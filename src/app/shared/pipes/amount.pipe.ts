import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import { groupThousands } from '@app/core/utils/masks';
import { toDecimals } from '@app/core/utils/money';

/** 1234.5 as "1 234,50". */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'amount' })
export class AmountPipe implements PipeTransform {
  transform(value: unknown, digits = 2, separator = ' '): string {
    const [integer, decimals] = toDecimals(value, digits).split('.');
    return groupThousands(integer, separator) + (decimals ? `,${decimals}` : '');
  }
}
