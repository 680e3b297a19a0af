/** The bank may send a list as a single record, or not at all. */
export type Some<T> = readonly (T | null)[] | T | null;

type Text = string | number | null;
/** Also as the texts "true" and "false". */
type Switch = string | boolean | null;

export interface CategoryAnswer {
  id?: string;
  caption?: Text;
  color?: string;
  imageRef?: string;
}

interface Totals {
  amountDebit?: Text;
  amountCredit?: Text;
}

/** Amounts are positive: `isTranDebit` tells the direction. */
export interface TransactionAnswer {
  id: string;
  tranCode?: string;
  tranType?: Text;
  datasourceExtRef?: Text;
  isTranDebit?: Switch;
  tranStatus?: Text;
  productId?: string;
  amountRur?: Text;
  amountCurr?: Text;
  tranCurr?: Text;
  tranDate?: Text;
  corrId?: string;
  corrName?: string;
  corrDictName?: string;
  description?: string;
  corrImageRef?: string;
  corrColor?: string;
  address?: string;
  city?: string;
  tags?: string;
  geoLatitude?: Text;
  geoLongitude?: Text;
  statIgnore?: Switch;
  subscriptionName?: string;
  sbpSubscriptionName?: string;
}

/** The spending statistics of a period. */
export interface StatisticsAnswer {
  statistic?: Some<
    Totals & {
      category?: CategoryAnswer | null;
      items?: Some<Totals & { subCategory?: CategoryAnswer | null; transactions?: Some<TransactionAnswer> }>;
    }
  >;
}

export interface DocumentAnswer {
  id: string;
  docType: string;
  name?: string | null;
  description?: string;
  docInfo?: string;
  additionalInfo?: string;
  accId?: string;
  payAmount?: Text;
  amount?: Text;
  amountAll?: Text;
  accCurr?: Text;
  currency?: Text;
  /** "05.03.2027" */
  docDate?: Text;
  executeStamp?: Text;
  declineDate?: Text;
  changeStamp?: Text;
  systemStatus?: string;
  /** For the customer: "Исполнен". */
  status?: string;
  declineInfo?: string;
  phone?: string;
  cardNumber?: string;
  dateClient?: Text;
  formattedNumber?: string;
  corrBrandname?: string;
  subscriptionName?: string;
  sbpSubscriptionName?: string;
}

export interface LastDocumentsAnswer {
  lastDocument?: Some<DocumentAnswer>;
}
