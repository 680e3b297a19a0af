import type { ScheduledPayment } from '@app/core/customer/user-data.types';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import type { Product, ProductType } from './products.types';

/** What the information page shows; every member may be absent. */
export interface ProductInfoState {
  title?: string;
  subtitle?: string;
  data?: readonly InfoListItem[];
  type?: ProductType;
  id?: string;
  /** The payments of a credit in place of the rows. */
  scheduleMode?: boolean;
  /** Icons at the right of the header. */
  iconBtns?: readonly string[];
}

/** What the window with the requisites of an account takes. */
export interface ProductRequisites {
  title: string;
  requisites: readonly InfoListItem[];
  id: string;
  /** False: without the button that shares them. */
  showButton?: boolean;
}

/** What the window with the requisites of a card takes. */
export interface CardRequisites {
  title: string;
  id: string;
  product: Product;
}

export interface SchedulePayment extends ScheduledPayment {
  /** Made, or still to come. */
  type: 'fact' | 'plan';
}

export interface CreditPaymentSchedule {
  schedule: readonly SchedulePayment[];
  /** Numeric code, "" when the bank tells none. */
  currencyCode: string;
}

/** The settlement period of a card. */
export interface CardInfo {
  currentPeriod?: string;
  prevAmountPrc?: string;
  purchaseTrans?: string;
  minAccRest?: string;
  creditCardInfo?: CreditCardInfo;
}

export interface CreditCardInfo {
  creditLimit?: string;
  totalDebt?: string;
  /** Least payment, and until when. */
  compPayment?: string;
  compPaymentDate?: string;
  gracePeriodDate?: string;
  actualPrincipalDebt?: string;
  actualInterest?: string;
  fee?: string;
  overdueDebt?: string;
  overdueInterest?: string;
  overdueFee?: string;
  penalty?: string;
  overdueDebtInterest?: string;
}
