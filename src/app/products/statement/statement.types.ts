import type { DateRange } from '@app/operations/shared/periods';
import type { ProductType } from '@app/accounts/products.types';

/** What the page "product/statement" takes. */
export interface ProductStatementState {
  title: string;
  productName: string;
  /** "account" for the account behind a card. */
  productType: ProductType;
  productId: string;
  /** Letters: "RUR". */
  currency?: string;
}

export interface StatementParams {
  id: string;
  /** What the id is: a product's, or the number of a card's account. */
  paramName: 'account_id' | 'account_number';
  dates: DateRange;
}

/** Money in is positive, money out negative. */
export interface StatementEntry {
  /** "2027-03-05", empty where the bank's date can't be read. */
  date: string;
  amount: number;
  details: string;
  currency?: string;
}

export interface StatementDay {
  /** "5 марта" */
  date: string;
  transactions: readonly StatementEntry[];
}

export interface Statement {
  info: {
    incomeBalance: number;
    totalIncome: number;
    /** Zero or less. */
    totalOutcome: number;
    outcomeBalance: number;
  };
  transactions: readonly StatementDay[];
}
