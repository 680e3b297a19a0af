import { sameCurrency } from '@app/core/utils/money';
import type { ShortProductCard } from '@app/accounts/products.types';

/** Codes written with a leading zero come last. */
const place = ({ currencyCode = '' }: ShortProductCard): number =>
  /^[1-9]/.test(currencyCode) ? Number(currencyCode) : Number.MAX_SAFE_INTEGER;

/** What can be credited from an account in that currency, currency by currency. */
export function incomeCardsFor(
  cards: readonly ShortProductCard[],
  debitCurrency: string | undefined,
): ShortProductCard[] {
  const groups: [ShortProductCard, ...ShortProductCard[]][] = [];
  for (const card of cards) {
    if (sameCurrency(card.currencyCode, debitCurrency)) continue;
    const group = groups.find(([first]) => sameCurrency(first.currencyCode, card.currencyCode));
    if (group) group.push(card);
    else groups.push([card]);
  }
  return groups.sort(([one], [other]) => place(one) - place(other)).flat();
}
