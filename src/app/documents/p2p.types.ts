import type { OrderSummary } from './documents.types';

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

/** "credit": money can only go to the card. */
export type P2pCardKind = 'debit' | 'credit';

/** How the cards of a bank look. Pictures are paths that follow the API address. */
export interface BankBinStyle {
  color?: string;
  imageData?: string;
  intPaySystem?: { imageData?: string };
}

/** A card as the customer typed it. */
export interface TypedCard {
  number: string;
  /** "MM/YY"; without it money can only go to the card. */
  term?: string;
  /** The provider keeps the card. */
  save?: boolean;
  /** The customer's name for it. */
  name?: string;
}

/** A typed card, encrypted so that only the provider can read the number. */
export interface P2pTokenRequest {
  rsaCipher: 'RSA/ECB/PKCS1Padding';
  aesCipher: 'AES/CBC/PKCS5Padding';
  /** The key of this request, readable by the provider alone. */
  key: string;
  pan: string;
  /** Only for cards that money can be taken from. */
  month?: string;
  year?: string;
  save?: true;
  description?: string;
}

/** Each side is a card of the bank or a token. */
export interface P2pPaymentRequest {
  accId?: string;
  token?: string;
  corrAccId?: string;
  corrToken?: string;
  /** "1500.50" */
  amount: string;
  agreeRules?: true;
}

/** With `id` when the bank did it, else with its reason. */
export interface P2pAnswer {
  id?: string;
  errorText?: string;
}

export interface P2pCommission {
  /** "true": the fee is known. */
  success?: string;
  amount?: string;
}

/** Where the customer confirms the transfer to the bank of his card. */
export interface P2pRegistration extends P2pAnswer {
  /** The provider's page, and its ready query. */
  url?: string;
  content?: string;
}

/** What the provider's page says when it sends the customer back. */
export interface P2pReturn {
  id: string;
  reference: string;
  operation: string;
}

/** What the page of the result is opened with. */
export interface P2pResultState {
  /** The address of the provider's page. It holds the card's CVC, so it is forgotten as soon as the page is open. */
  p2pUrl: string | undefined;
  /** The created document. */
  id: string;
  order: OrderSummary;
}
