import { Pipe, type PipeTransform } from '@angular/core';

/** The whole part (1) or the decimals (2) of an amount or rate text, for amounts with small kopecks. */
@Pipe({ name: 'amountPart' })
export class AmountPartPipe implements PipeTransform {
  transform(text: string | number | null | undefined, part: 1 | 2): string {
    return String(text ?? '').split(/[.,]/)[part - 1] ?? '';
  }
}
