/** One tile of the catalogue, with an icon of the sprite or a picture's address. */
export interface PaymentsListItem {
  name: string;
  icon?: string;
  image?: string;
  /** What it opens: a page of the payment area, "gis", "references" or a group of providers. */
  link: string;
  /** Groups only. "true": paid at once, by the phone number. */
  fastPay?: string;
}

export interface PaymentsListSection {
  title: string;
  items: readonly PaymentsListItem[];
}
