/** A group of providers, as the bank lists it. */
export interface PaymentGroup {
  id: string;
  name: string;
  /** Relative to the API address. */
  image?: string;
  /** "true": paid at once, like a mobile phone. */
  fastPay?: string;
}

export interface Provider extends PaymentGroup {
  [field: string]: unknown;
}

/** One entry of the catalogue of providers. */
export interface PaymentCatalogueItem {
  title: string;
  /** A whole address. */
  image: string;
  type: 'group' | 'service';
  id: string;
  /** Services only: all the bank tells of it. */
  serviceObject?: Provider;
}

/** What an amount is in another currency. */
export interface ConversionAnswer {
  amount?: string;
  rate?: string;
  scale?: string;
  currency?: string;
}
