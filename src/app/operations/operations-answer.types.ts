/** Lists of the bank come as one record, too, or not at all. */
type Some<T> = readonly T[] | T | null;

type Text = string | number | null;

export interface CategoryAnswer {
  id: string | number;
  caption: string;
  color?: string;
  imageRef?: string;
}

interface Totals {
  amountDebit?: Text;
  amountCredit?: Text;
}

/** Amounts are positive: `isTranDebit` tells the direction. */
export interface TransactionAnswer {
  id: string | number;
  tranCode?: Text;
  tranType?: string;
  datasourceExtRef?: string;
  isTranDebit?: string;
  tranStatus?: Text;
  productId?: Text;
  amountRur?: Text;
  amountCurr?: Text;
  tranCurr?: Text;
  tranDate: string;
  corrId?: Text;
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
  statIgnore?: string;
  subscriptionName?: string;
  sbpSubscriptionName?: string;
}

/** The spending statistics of a period. */
export interface StatisticsAnswer {
  statistic?: Some<
    Totals & {
      category: CategoryAnswer;
      items?: Some<Totals & { subCategory: CategoryAnswer; transactions?: Some<TransactionAnswer> }>;
    }
  >;
}

export interface DocumentAnswer {
  id: string | number;
  docType: string;
  name?: string;
  description?: string;
  docInfo?: string;
  additionalInfo?: string;
  accId?: Text;
  payAmount?: Text;
  amount?: Text;
  amountAll?: Text;
  accCurr?: Text;
  currency?: Text;
  /** "05.03.2027" */
  docDate: string;
  executeStamp?: string;
  declineDate?: string;
  changeStamp?: string;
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
