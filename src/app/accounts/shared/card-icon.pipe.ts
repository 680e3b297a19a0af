import { Pipe, type PipeTransform } from '@angular/core';

/** The icon of a payment system for a card's type as the bank writes it: "Visa Gold", "MasterCard Standard". */
@Pipe({ name: 'cardIcon' })
export class CardIconPipe implements PipeTransform {
  transform<T extends string | null | undefined>(caption: T): string | T {
    if (!caption) return caption;
    const name = caption.replace(/\s+/g, '-').toLowerCase();
    if (name.includes('mastercard')) return 'mastercard';
    return name === 'visa-gold' || name === 'visa-platinum' ? 'visa-classic' : name;
  }
}
