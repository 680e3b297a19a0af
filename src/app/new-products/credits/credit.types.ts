import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { CatalogueItem, ProductNote } from '../catalogue/banner.types';

type List<T> = T | readonly T[] | null;

/** A credit that can be applied for, as the bank tells it. */
export interface CreditTypeRecord extends CatalogueItem {
  readonly id: string;
  /** Markup. */
  readonly description?: string;
  /** Relative to the API address, like all pictures. */
  readonly mobileImageUrl?: string;
  readonly orderNum?: string | number;
  readonly groupParameters?: List<CreditGroup>;
}

export interface CreditGroup {
  readonly caption?: string;
  readonly attrForGroupParameters?: List<CreditAttribute>;
}

/** A question of the application. */
export interface CreditAttribute {
  readonly attrName: string;
  readonly caption?: string;
  readonly typeCode?: string;
  /** Truthy when an answer is required. */
  readonly notNull?: unknown;
  readonly propData?: List<{ readonly name: string; readonly value?: string }>;
}

/** A kind of credit with its lists sorted. */
export interface CreditType extends Omit<CreditTypeRecord, 'productInfos'> {
  readonly productInfos: readonly ProductNote[];
}

export interface NewCreditData {
  readonly creditTypes: readonly CreditType[];
  readonly docSettings: readonly DocSetting[];
}
