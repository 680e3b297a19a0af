import { currencies } from '@app/core/utils/currencies';
import { sameCurrency } from '@app/core/utils/money';

interface Offer {
  readonly currCode: string;
  readonly currIsoCode?: string;
}

/**
 * The letters of an offer's currency. Where the bank has left them out, another of its `offers` in the same currency
 * tells them.
 */
export function currencyOf({ currIsoCode, currCode }: Offer, offers: readonly Offer[] = []): string {
  const alike = offers.find((offer) => offer.currIsoCode && sameCurrency(offer.currCode, currCode));
  return currIsoCode || alike?.currIsoCode || currencies.find(({ code }) => code === currCode)?.iso || currCode;
}

/** All currencies that are offered, in the order of the catalogue. */
export const currenciesOf = (offers: readonly Offer[]): string[] => [
  ...new Set(offers.map((offer) => currencyOf(offer, offers))),
];

export const offersIn = <T extends Offer>(currency: string, offers: readonly T[]): T[] =>
  offers.filter((offer) => currencyOf(offer, offers) === currency);

/** Which currency is chosen at first: the wanted one, else the ruble by either of its codes, else the first. */
export function firstCurrency(offers: readonly Offer[], wanted = '810'): string {
  const codes = [wanted, '810', '643'];
  const offer = codes.map((code) => offers.find(({ currCode }) => currCode === code)).find(Boolean) ?? offers[0];
  return offer ? currencyOf(offer, offers) : '';
}
