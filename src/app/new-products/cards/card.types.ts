import type { ShortProductCard } from '@app/accounts/products.types';
import type { ConversionAnswer } from '@app/documents/payments.types';
import type { CatalogueItem } from '../catalogue/banner.types';

type Fee = string | number;

/** A card that the bank offers. */
export interface NewCardProduct extends CatalogueItem {
  readonly id: number;
  readonly currCode: string;
  /** Letters: "USD". */
  readonly currIsoCode?: string;
  readonly isVirtualCard?: boolean;
  /** Markup. */
  readonly description?: string;
  /** In months. */
  readonly validMonth?: number;
  readonly openAmount?: Fee;
  readonly reserveAmount?: Fee;
  readonly urgentAmount?: Fee;
  readonly reopenAmount?: Fee;
  readonly monthAmount?: Fee;
  /** The fees of an additional card. */
  readonly openAmountExt?: Fee;
  readonly monthAmountExt?: Fee;
  readonly reopenAmountExt?: Fee;
  /** The currency of all fees. */
  readonly commissionCurrCode?: string;
  readonly commissionCurrIsoCode?: string;
  /** Address of the tariff. */
  readonly descriptionRef?: string;
}

/** What the bank asks for with an order, and what it takes for it. */
export interface NewCardSettings {
  readonly reserve: boolean;
  /** Accounts in other currencies than the card's may pay. */
  readonly conversion: boolean;
  /** The reserve stands among the conditions. */
  readonly reserveAmount: boolean;
  readonly sendCommission: boolean;
  readonly urgent: boolean;
  readonly urgentCommission: boolean;
  readonly secretWord: boolean;
  readonly cardSign: boolean;
  readonly cardSignReadOnly: boolean;
  readonly agreeRulesEnabled: boolean;
  readonly agreeRulesText?: string;
  readonly agreeRulesUrl?: string;
}

export interface NewCardSettingsAndProducts {
  readonly settings: NewCardSettings;
  /** The products that may pay. */
  readonly products: readonly ShortProductCard[];
}

export interface CardBranch {
  readonly id: string;
  readonly fullName: string;
}

/** What the bank proposes for the order. */
export interface CardPrefill {
  readonly cardSign?: string;
  readonly giveBranchId?: string;
}

export interface CardFormData extends NewCardSettingsAndProducts {
  readonly branches: readonly CardBranch[];
  readonly prefill: CardPrefill;
}

/** The order as it goes to the bank. */
export interface CardOrderRequest {
  readonly progCardId: number;
  readonly accId?: string;
  readonly cardSign?: string | null;
  readonly giveBranchId?: string | null;
  readonly secretWord?: string | null;
  readonly urgent?: boolean | null;
  readonly agreeRules?: boolean | null;
}

/** An amount as requests carry it, "NaN" when it can't be read; the numeric code of its currency. */
export interface CardCost {
  readonly amount: string;
  readonly currency: string;
}

export interface CardQuote extends ConversionAnswer {
  /** The rate: "1 $ = 92,50 ₽". */
  readonly conversionString?: string;
}
