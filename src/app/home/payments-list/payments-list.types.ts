import type { PlainAddress, WithoutPrefix } from '@app/core/navigation/page-states';

/** One tile of the catalogue, with an icon of the sprite or a picture's address. */
export interface PaymentsListItem {
  name: string;
  icon?: string;
  image?: string;
  /** What it opens: a page of the payment area or a group of providers. */
  link: string;
  /** Groups only. "true": paid at once, by the phone number. */
  fastPay?: string;
}

/** A tile that opens a page of the payment area. */
export interface PaymentPageItem extends PaymentsListItem {
  link: WithoutPrefix<PlainAddress> | 'transfer-sbp';
}

export interface PaymentsListSection {
  title: string;
  items: readonly PaymentPageItem[];
}
