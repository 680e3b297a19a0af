import type { ShortProductCard } from '@app/accounts/products.types';

/**
 * One entry of the history. With spending statistics it is a transaction and has a `category`, without them one of the
 * last documents, with a `systemStatus`.
 */
export interface Operation {
  id: string;
  name: string;
  /** The card or account it belongs to. */
  product?: ShortProductCard;
  amount?: OperationAmount;
  date: OperationDate;
  /** Upper-case text in which the search looks. */
  searchString: string;
  transactionInfo: TransactionInfo;
  /** Went through fast payments. */
  isSBP: boolean;
  /** The product's name is not shown for this operation. */
  hideTitle: boolean;

  debit?: boolean;
  credit?: boolean;
  /** "0": done, "1": on its way, "2": refused. */
  status?: string;
  category?: OperationCategory;
  subcategory?: OperationCategory;
  subcategoryName?: string;
  /** All that went to, or came from, one partner. */
  group?: { id: string; name: string; image: OperationImage };
  image?: OperationImage;
  address?: string;
  coordinates?: readonly [latitude: number, longitude: number];
  /** Not counted in the chart. */
  statIgnore?: boolean;
  showMinus?: boolean;
  showPlus?: boolean;

  /** By which the type filter chooses documents. */
  noPfmCategoryName?: string;
  statusString?: string;
  systemStatus?: string;
  /** The same for the customer: "Исполнен". */
  stateName?: string;
  declineInfo?: string;
  phone?: string;
  cardNumber?: string;
  formattedNumber?: string;
  dateClient?: string;
  docType?: string;
}

export interface OperationAmount {
  /** In the currency of the operation. */
  amount: number;
  /** Numeric code or letters. */
  currency: string;
  /** The same in rubles; only statistics tell it. */
  rur?: number;
  /** The part of `amount` that is the bank's commission. */
  commission?: number;
}

export interface OperationDate {
  /** Missing, as the texts are, where the bank's date can't be read. */
  dateMoment?: Date;
  /** "5 марта" */
  displayDate: string;
  /** "09:30" */
  displayTime: string;
  /** The day, "2027-03-05". */
  groupDate: string;
  /** Seconds since 1970. */
  sortDate: number;
  isToday: boolean;
  isYesterday: boolean;
}

/** What the bank calls the operation. */
export interface TransactionInfo {
  /** Id of the document behind it. */
  tranCode: string;
  /** Type of that document. */
  tranType: string;
  datasourceExtRef: string;
  /** Records that share it belong to one document. */
  trGroupString?: string;
}

export interface OperationCategory {
  id: string;
  name: string;
  image: OperationImage;
  amountDebit: number;
  amountCredit: number;
}

export interface OperationImage {
  type: 'image' | 'icon';
  /** Address of a picture. */
  image?: string;
  color: string;
  icon: string;
}

/** One day of the list. */
export interface OperationsByDate {
  date: Pick<OperationDate, 'groupDate' | 'displayDate' | 'isToday' | 'isYesterday'>;
  /** Newest first. */
  operations: readonly Operation[];
}

export type OperationsDirection = 'costs' | 'incomes';

/** How deep the customer has gone into the chart. */
export interface OperationsGrouping {
  direction?: OperationsDirection;
  activeCategory?: string;
  activeSubcategory?: string;
  activeGroup?: string;
}

/** A slice of the chart, and its row. */
export interface OperationGroup {
  id: string;
  name: string;
  count: number;
  amount: number;
  /** The share of the total, to the nearest hundredth. */
  percent: number;
  color: string;
  icon: string;
  /** Address of a picture. */
  image?: string;
}

/** What the chart stands for once the customer has chosen a slice. */
export type ActiveGroup = Pick<OperationGroup, 'name' | 'image' | 'icon' | 'amount' | 'color'>;

export interface PfmSettings {
  /** Whether the history comes with spending statistics. */
  enabled: boolean;
  /** The source name that marks the bank's own documents in the statistics; null without statistics. */
  pfmDatasourceExtRef: string | null;
}

export interface OperationsRequest {
  /** "2027-03-05" */
  beginDate: string;
  /** The same, or with "T23:59:59". */
  endDate: string;
  /** Ids; all without them. */
  products?: readonly string[];
}

export interface OperationsReportRequest {
  beginDate: string;
  endDate: string;
  type: string;
  filter: {
    onlyDebit: boolean;
    onlyCredit: boolean;
    categories?: readonly string[];
    subCategories?: readonly string[];
    sumFrom?: number;
    sumTo?: number;
  };
  productIdList?: readonly string[];
}

/** What a list of operations is narrowed by. 0 and nothing are no bound. */
export interface OperationsFilters {
  search?: string;
  amountFrom?: number;
  amountTo?: number;
  /** Ids of products. */
  accounts?: readonly string[];
  /** With spending statistics "all", "debit" or "credit", else names of types. */
  types?: string | readonly string[] | null;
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
  /** The chosen type of operations. */
  operationsTypes: string | null;
}
