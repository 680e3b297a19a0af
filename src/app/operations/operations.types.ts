/** What a list of operations is narrowed by. 0 and nothing are no bound. */
export interface OperationsFilters {
  search?: string;
  amountFrom?: number;
  amountTo?: number;
  /** Ids of products. */
  accounts?: readonly string[];
  /** With spending statistics "all", "debit" or "credit", else names of types. */
  types?: string | readonly string[];
  /** The choices of a statement, and the one that holds. */
  operationsTypes?: readonly string[];
  selectedType?: string;
}

/** What the filters window answers. */
export interface ChosenFilters {
  amountFrom: number;
  amountTo: number;
  accounts: readonly string[];
  types: string | readonly string[] | null;
  /** The chosen one. */
  operationsTypes: string | null;
}
