/** One row of an information list. The title "sbp" on the first row marks a list of the Faster Payments System. */
export interface InfoListItem {
  title: string;
  /** For a link, its address. */
  value?: string | number | null;
  class?: 'error' | 'success' | 'pending' | (string & {});
  amount?: boolean;
  /** Numeric code, ISO letters or sign. */
  currencyCode?: string;
  phone?: boolean;
  /** Country of a phone number. */
  document?: { codeE164?: string; mask?: string };
  link?: boolean;
}
