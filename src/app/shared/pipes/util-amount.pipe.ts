import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import { groupThousands } from '@app/core/utils/masks';
import { toDecimals } from '@app/core/utils/money';

/** 1234.5 as "1 234.50", with a point; no text without a value. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'utilAmount' })
export class UtilAmountPipe implements PipeTransform {
  transform<T>(value: T, digits = 2): string | T {
    if (!value) return value;
    const [integer = '', decimals] = toDecimals(value, digits).split('.');
    return groupThousands(integer, ' ') + (decimals ? `.${decimals}` : '');
  }
}
