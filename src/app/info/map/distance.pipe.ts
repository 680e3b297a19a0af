import { Pipe, type PipeTransform } from '@angular/core';
import { readDecimal, toDecimals } from '@app/core/utils/money';

/** Metres as "350 м." or "1.24 км."; nothing where no distance is known. */
@Pipe({ name: 'distance' })
export class DistancePipe implements PipeTransform {
  transform<T>(metres: T): string | T {
    if (!metres) return metres;
    const value = readDecimal(metres) || 0;
    const short = (number: number): number => Number(toDecimals(number, 2));
    return value >= 1000 ? `${short(value / 1000)} км.` : `${short(value)} м.`;
  }
}
