import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { Product, ShortProductCard } from '@app/accounts/products.types';

/** Who gets the money: a person, an entrepreneur, an organisation, or three kinds of the budget. */
export type CorrType = 'fl' | 'ip' | 'ul' | 'nalog' | 'tamozh' | 'gis_gmp';

/** By an account in another bank, or in this one by account, card or phone. */
export type CorrDirection = 1 | 2 | 3 | 4;

export const isGovTransfer = (type: CorrType): boolean => ['nalog', 'tamozh', 'gis_gmp'].includes(type);
/** The transfers in which somebody may pay for another person. */
export const isNalogOrGisTransfer = (type: CorrType): boolean => type === 'nalog' || type === 'gis_gmp';

export interface RurInitData {
  accIdProducts: Product[];
  accIdCards: ShortProductCard[];
  docSettings: DocSetting[];
}

/** The kind of number by which the bank finds a recipient among its clients. */
export type RecipientKey = 'account' | 'card' | 'phone';

/** What the bank tells of the recipient. */
export interface RecipientInfo {
  corrInn?: string;
  /** The surname. */
  corrFirstname?: string;
  /** The first name. */
  corrSecondname?: string;
  /** The patronymic. */
  corrLastname?: string;
  corrFullname?: string;
  corrKpp?: string;
  corrBankBik?: string;
  corrAccNumber?: string;
}

/** A suggestion of the directory of names and organisations. */
export interface Suggestion {
  data?: {
    inn?: string;
    kpp?: string;
    name?: string | { short_with_opf?: string };
    surname?: string;
    patronymic?: string;
  };
}

export interface NdsType {
  id: string;
  caption: string;
}
