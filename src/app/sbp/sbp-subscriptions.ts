import { getArray } from '@app/core/utils/values';
import type { Product, SbpLinkPayInfo } from '@app/products/products.types';
import type { SbpSubscription } from './sbp.types';

/**
 * Every binding once. The bank tells it with an account and again with each card of that account: the first account
 * keeps it, else the card that is valid longest.
 */
export function subscriptionsOf(accounts: readonly Product[], cards: readonly Product[]): SbpSubscription[] {
  const found = new Map<string | undefined, SbpSubscription>();
  for (const { id, sbpLinkPayInfo } of accounts) {
    for (const info of getArray<SbpLinkPayInfo>(sbpLinkPayInfo)) {
      if (!found.has(info.subscriptionToken)) found.set(info.subscriptionToken, { ...info, accId: String(id) });
    }
  }
  const ofCards = new Map<string | undefined, SbpSubscription>();
  for (const { id, sbpLinkPayInfo, closeDate } of cards) {
    for (const info of getArray<SbpLinkPayInfo>(sbpLinkPayInfo)) {
      const token = info.subscriptionToken;
      const earlier = ofCards.get(token);
      if (found.has(token) || (earlier && !isLater(closeDate, earlier.cardCloseDate))) continue;
      // At the end of the list, wherever the earlier one stood.
      ofCards.delete(token);
      ofCards.set(token, { ...info, accId: String(id), cardCloseDate: closeDate });
    }
  }
  return [...found.values(), ...ofCards.values()];
}

/** A date that can't be read is never later. */
const isLater = (date = '', other = ''): boolean => Date.parse(date) > Date.parse(other);
