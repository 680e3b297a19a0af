import { Pipe, type PipeTransform } from '@angular/core';
import type { ShortProductCard } from '../products.types';

const shortened = (number: string): string => `${number.slice(0, 5)} ... ${number.slice(-4)}`;

/** "40817 ... 4471", for a card with the end of its own number: "40817 ... 4471(*0926)". */
@Pipe({ name: 'shortProductNumber' })
export class ShortProductNumberPipe implements PipeTransform {
  transform({ type, number, accountNumber, formattedNumber }: ShortProductCard): string {
    if (type !== 'card') return shortened(number ?? '');
    return `${shortened(accountNumber ?? '')}${formattedNumber ? `(*${formattedNumber.slice(-4)})` : ''}`;
  }
}
