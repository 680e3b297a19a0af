import type { ProductType } from '../products.types';

/** What the page "product/statement" takes. */
export interface ProductStatementState {
  title?: string;
  productName?: string;
  /** "account" for the account behind a card. */
  productType?: ProductType;
  productId: string;
  /** Letters: "RUR". */
  currency?: string;
}
