import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import { groupThousands } from '@app/core/utils/masks';
import { readSum, toDecimals } from '@app/core/utils/money';

export const unknownSum = '—';

/** 1234.5 or "1234,5" as "1 234,50". A missing sum is 0, one that can't be read is "—". */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'amount' })
export class AmountPipe implements PipeTransform {
  transform(value: unknown, digits = 2, separator = ' '): string {
    const number = readSum(value);
    if (!Number.isFinite(number)) return unknownSum;
    const [integer = '', decimals] = toDecimals(number, digits).split('.');
    return groupThousands(integer, separator) + (decimals ? `,${decimals}` : '');
  }
}
