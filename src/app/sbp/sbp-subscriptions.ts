import { readStamp } from '@app/core/utils/dates';
import { getRecords, isSameCode } from '@app/core/utils/values';
import type { Product, SbpLinkPayInfo } from '@app/accounts/products.types';
import type { SbpSubscription } from './sbp.types';

/**
 * Every binding once. The bank tells it with an account and again with each card of that account: the first account
 * keeps it, else the card that is valid longest.
 */
export function subscriptionsOf(accounts: readonly Product[], cards: readonly Product[]): SbpSubscription[] {
  const found = new Map<string | undefined, SbpSubscription>();
  for (const { id, sbpLinkPayInfo } of accounts) {
    for (const info of getRecords<SbpLinkPayInfo>(sbpLinkPayInfo)) {
      if (!found.has(info.subscriptionToken)) found.set(info.subscriptionToken, { ...info, accId: id });
    }
  }
  const ofCards = new Map<string | undefined, SbpSubscription>();
  for (const { id, sbpLinkPayInfo, closeDate } of cards) {
    for (const info of getRecords<SbpLinkPayInfo>(sbpLinkPayInfo)) {
      const token = info.subscriptionToken;
      const earlier = ofCards.get(token);
      if (found.has(token) || (earlier && !isLater(closeDate, earlier.cardCloseDate))) continue;
      // At the end of the list, wherever the earlier one stood.
      ofCards.delete(token);
      ofCards.set(token, { ...info, accId: id, cardCloseDate: closeDate });
    }
  }
  return [...found.values(), ...ofCards.values()];
}

type Shop = Pick<SbpLinkPayInfo, 'sbpSubscriptionId' | 'sbpLegalEntity'>;

/**
 * The binding of a shop among those of one product. Not every shop has a subscription id: then its legal entity decides,
 * unless that holds several bindings.
 */
export function findSubscription(bindings: readonly SbpLinkPayInfo[], shop: Shop): SbpLinkPayInfo | undefined {
  /** Undefined when either side lacks the value. */
  const agrees = (binding: Shop, key: keyof Shop): boolean | undefined =>
    binding[key] && shop[key] ? isSameCode(binding[key], shop[key]) : undefined;
  const byId = bindings.find((one) => agrees(one, 'sbpSubscriptionId') && agrees(one, 'sbpLegalEntity') !== false);
  const byEntity = bindings.filter(
    (one) => agrees(one, 'sbpLegalEntity') && agrees(one, 'sbpSubscriptionId') !== false,
  );
  return byId ?? (byEntity.length === 1 ? byEntity[0] : undefined);
}

/** A date that can't be read is never later. */
function isLater(...dates: readonly unknown[]): boolean {
  const [one, other] = dates.map(readStamp);
  return !!one && !!other && one > other;
}
