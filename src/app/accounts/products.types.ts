import type { Signal } from '@angular/core';

export type ProductType = 'card' | 'account' | 'deposit' | 'credit';

/** A card, account, deposit or credit as the bank tells it: amounts are decimal texts, dates "YYYY-MM-DD". */
export interface Product {
  id: string;
  /** The group the product came in. */
  productType: ProductType;
  /** The customer's own name for it. */
  alias?: string;
  /** The bank's name for it. */
  info?: string;
  typeCaption?: string;
  /** "new": open; "block": a blocked card; anything else is not open. */
  status?: string;
  balance?: string;
  /** "810" and "643" both mean rubles. */
  currencyCode?: string;
  currency?: string;
  /** Account number; for a card the one of its card account. */
  number?: string;
  formattedNumber?: string;
  beginDate?: string;
  openDate?: string;
  endDate?: string;
  closeDate?: string;
  interestRate?: string;
  /** Credit limit of a card, balance that must stay on a deposit. */
  limit?: string;
  iban?: string;
  bankingInformation?: BankingInformation;
  /** Takes the place of the ruble requisites. */
  swiftBankingInformation?: SwiftBankingInformation;
  sbpLinkPayInfo?: SbpLinkPayInfo | SbpLinkPayInfo[];
  creditInformation?: CreditInformation;

  cardNumber?: string;
  /** Number of the main card; differs from `cardNumber` for an additional one. */
  generalCardNumber?: string;
  cardTypeCaption?: string;
  cardModeCaption?: string;
  /** "5": credit card. */
  vid?: string;
  isVirtual?: boolean;
  installedPin?: string;
  smsInformOn?: string;
  smsPhone?: string;
  /** The name on the card. */
  cardSign?: string;
  additionalCards?: Product[];

  blockAmount?: string;

  /** From when to when a deposit can be topped up. */
  depositBeginDate?: string;
  depositEndDate?: string;
  contractNumber?: string;
  /** Term in days. */
  periodDeposit?: string;
  depositPeriodPayPercent?: string;
  depositPercentAcc?: string;
  isCapitaliz?: string;
  isProlongAuto?: string;
  interestAmountFact?: string;
  /** Top-ups and partial withdrawals are allowed unless "false". */
  depositIsMove?: string;
  depositIsRemove?: string;
  depositPartialBeginDate?: string;
  depositPartialEndDate?: string;
  minimumAmount?: string;
  amountAvailForDebit?: string;
  depositCountProlong?: string;
  lastProlongDate?: string;
  minPercentValue?: string;
  rateEarlyTermination?: string;
  originalAmount?: string;
  termsPartialSpending?: string;
  depositInterestAmountBeforeEnd?: string;
}

/** A shop may take money from this product through fast payments. */
export interface SbpLinkPayInfo {
  subscriptionToken?: string;
  /** The customer's name for it, and the shop's own. */
  subscriptionName?: string;
  sbpSubscriptionName?: string;
  sbpSubscriptionId?: string;
  sbpBrandName?: string;
  sbpLegalName?: string;
  sbpLegalEntity?: string;
  sbpQrcId?: string;
  subscriptionPurpose?: string;
  /** At most this much at a time. */
  maxAmount?: string;
}

export interface BankingInformation {
  name?: string;
  bic?: string;
  correspondentAccount?: string;
  payee?: string;
}

export interface SwiftBankingInformation {
  intermediaryBank?: string;
  intermediarySwift?: string;
  corrBank?: string;
  corrSwift?: string;
  corrAcc?: string;
  beneficiary?: string;
  beneficiarySwift?: string;
  beneficiaryAcc?: string;
  description?: string;
}

/** Credits and credit cards. */
export interface CreditInformation {
  contractNum?: string;
  contractDate?: string;
  /** "1": equal payments; "2": payments that grow smaller. */
  creditTypePayment?: string;
  amount?: string;
  creditPercent?: string;
  nextPayDate?: string;
  nextPaymentAmount?: string;
  nextPayAmountMain?: string;
  nextPayAmountPercent?: string;
  fine?: string;
  overduePrincipal?: string;
  outstandingPercent?: string;
  /** The account from which the credit is repaid, and what is on it. */
  repaymentAccount?: string;
  restLoanAccount?: string;
  minimumAmount?: string;
  /** "0": no early repayment. */
  repaymentTypeConditions?: string;
  idCashLoan?: string;
  outstandingAmountAll?: string;
  editRepaymentDate?: string;
}

/** A line on a product: "error" reminds of a payment, without a type it is plain. */
export interface ProductMessage {
  text: string;
  type?: string;
}

/** One slide of the products screen. */
export interface ProductCard {
  id: string;
  type: ProductType;
  balance?: string;
  currencyCode?: string;
  status?: string;
  /** "до 03/2027" */
  endDate?: string;
  message: Signal<ProductMessage | undefined>;
  icon?: string;
  isVirtual?: boolean;
  /** Least payment of a credit, 0 without one. */
  minimumAmount?: number;
  /** Number of a card, else of the account; a credit has none. */
  number?: string;
  accountNumber?: string;
  formattedNumber?: string;
}

/** One section of the home screen's list. */
export interface ProductsListGroup {
  title: string;
  type: ProductType;
  items: readonly ProductsListItem[];
}

export interface ProductsListItem {
  id: string;
  type: ProductType;
  icon?: string;
  info?: string;
  balance?: string;
  currencyCode?: string;
  status?: string;
  isVirtual?: boolean;
  /** Additional cards of a main card. */
  additional?: readonly ProductsListItem[];
  additionalInfo: Signal<ProductMessage | undefined>;
}

/** One item of an account picker: a product, "info" (a choice that is none) or "new" (one still to be opened). */
export interface ShortProductCard {
  id: string;
  type: ProductType | 'info' | 'new';
  name?: string;
  /** The name shown in details. */
  info?: string;
  icon?: string;
  balance?: string;
  currencyCode?: string;
  /** Card number of a card, else the account's. */
  number?: string;
  accountNumber?: string;
  formattedNumber?: string;
  sbpSubscriptionId?: string;
}

/** What an account picker can be filled with. */
export type PickedProduct = Omit<Product, 'productType'> & { productType: ProductType | 'new' };

/** Products as all answers of the bank group them. */
export type GroupedProducts = Readonly<Record<string, unknown>>;

/** What the customer can do with a product. */
export interface ProductAction {
  type: string;
  title: string;
  icon: string;
}

/** By the tabs of the products screen. */
export interface ProductActions {
  actions: ProductAction[];
  operationActions: ProductAction[];
  infoActions: ProductAction[];
}
