import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { GroupedProducts } from '@app/accounts/products.types';

/** For the customer himself, or for somebody else. */
export type AdditionalCardOwner = 'current' | 'another';

/** An office where the card can be picked up. */
export interface BankBranch {
  id: string;
  fullName: string;
}

/** A kind of card that can be ordered. */
export interface AdditionalCardProgramme {
  id: string;
  caption: string;
  /** Currency of the card: numeric text. */
  currCode: string;
}

export interface AdditionalCardDocType {
  code: string;
  description: string;
}

/** What the bank proposes or counts. Which fields come depends on the question. */
export interface AdditionalCardPrefill {
  /** The customer's name as it will stand on the card. */
  cardSign?: string;
  giveBranchId?: string;
  /** The name on the card when it is for somebody else. */
  thirdPersonCardSign?: string;

  /** The fee, and its currency as numeric text. */
  amount?: string;
  progCommCurrCode?: string;
  /** What the chosen account will pay. */
  payAmount?: string;
  /** So much of the account's currency for so much of the card's. */
  currScale?: string;
  currRate?: string;
}

/** Everything that the order form needs to begin. */
export interface AdditionalCardData {
  docSettings: DocSetting[];
  branches: BankBranch[];
  /** From where the fee can be paid. */
  accIdProducts: GroupedProducts;
  programmes: AdditionalCardProgramme[];
  prefill: AdditionalCardPrefill;
  /** Only for somebody else's card. */
  docTypes: AdditionalCardDocType[];
}

/** What the page "product/additional" takes. */
export interface AdditionalCardState {
  type: AdditionalCardOwner;
  /** The card to which the new one is added. */
  id: string;
}
