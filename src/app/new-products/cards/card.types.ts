import type { CatalogueItem } from '../catalogue/banner.types';

/** A card that the bank offers. */
export interface NewCardProduct extends CatalogueItem {
  readonly currCode: string;
  /** Letters: "USD". */
  readonly currIsoCode?: string;
  readonly isVirtualCard?: boolean;
}
