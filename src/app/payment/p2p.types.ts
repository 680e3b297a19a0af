/** A card of a card-to-card transfer: one of the bank's own, or one kept as a token by the provider. */
export interface P2pCard {
  /** Cards of the bank only. */
  id?: string;
  /** Cards kept by the provider only. */
  token?: string;
  /** First six digits; "0": a card typed in by hand. */
  bin?: string;
  /** "false": money can only go to this card. */
  pay?: string;
  /** The number as the bank masks it. */
  caption?: string;
  /** The customer's name for it; the number of a card typed in by hand. */
  description?: string;
  balance?: string;
  currency?: string;
}
