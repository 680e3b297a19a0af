import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import { groupThousands } from '@app/core/utils/masks';
import { toDecimals } from '@app/core/utils/money';
import { removeSpaces } from '@app/core/utils/text';

/** 1234.5 as "1 234,50". Of a text it takes the number at the beginning, which a comma ends; without one it is 0. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'amount' })
export class AmountPipe implements PipeTransform {
  transform(value: unknown, digits = 2, separator = ' '): string {
    const number = typeof value === 'string' ? parseFloat(removeSpaces(value)) : value;
    const [integer, decimals] = toDecimals(number, digits).split('.');
    return groupThousands(integer, separator) + (decimals ? `,${decimals}` : '');
  }
}
