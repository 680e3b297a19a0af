import type { PaymentDetailItem } from '@app/core/utils/payment-details.types';
import { CardNumberPipe } from '@app/shared/pipes/card-number.pipe';
import type { ShortProductCard } from '../products.types';

/** A product on a confirmation, as the customer has just seen it in the picker: "Зарплатная *4471". */
export function pickedName(card: ShortProductCard | undefined): string | undefined {
  if (!card?.number) return card?.info || card?.name;
  return [card.name, new CardNumberPipe().transform(card.number)].filter(Boolean).join(' ');
}

/** With this row a confirmation begins. */
export const payerRow = (card: ShortProductCard | undefined): PaymentDetailItem[] =>
  card ? [{ name: 'Счет списания', value: pickedName(card) }] : [];
