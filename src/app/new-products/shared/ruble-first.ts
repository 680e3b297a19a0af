interface Offer {
  readonly currCode: string;
  readonly currIsoCode?: string;
}

/** The letters of all currencies that are offered, in the order of the catalogue. */
export const currenciesOf = (offers: readonly Offer[]): string[] => [
  ...new Set(offers.map(({ currIsoCode, currCode }) => currIsoCode ?? currCode)),
];

/** Which of them is chosen at first: the wanted one, else the ruble by either of its codes, else the first. */
export function firstCurrency(offers: readonly Offer[], wanted?: string): string {
  const codes = [wanted, '810', '643'];
  const offer = codes.map((code) => offers.find(({ currCode }) => currCode === code)).find(Boolean) ?? offers[0];
  return offer?.currIsoCode ?? offer?.currCode ?? '';
}
