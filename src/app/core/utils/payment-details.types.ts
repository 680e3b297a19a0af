/** A row that the customer checks before he confirms a payment, or its total. */
export interface PaymentDetailItem {
  name: string;
  /** Absent on headings. */
  value?: unknown;
  /** Numeric text ("810") or a currency sign: the row shows an amount. */
  currencyCode?: string;
  /** A heading. */
  info?: boolean;
  /** For screens that sort their rows. */
  order?: number;
}
