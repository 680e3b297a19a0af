/** How often the interest is paid. */
export type PaymentPercentScheduleCode = 'monthly' | 'quarterly' | 'period_end' | 'annually';

/** A deposit that the bank offers. */
export interface DepositProduct {
  readonly id: number;
  readonly caption?: string;
  /** Markup. */
  readonly description?: string | null;
  readonly currCode: string;
  /** Letters: "USD". */
  readonly currIsoCode?: string;
  /** Without these limits any amount is allowed. */
  readonly minAmount?: string | number;
  readonly maxAmount?: string | number;
  readonly minRefillAmount?: string | number;
  /** The fixed term in days; 0 for a deposit on demand. */
  readonly validDay?: number;
  /** Where the customer chooses the term. Both are 0 for a deposit on demand. */
  readonly validDayFrom?: number;
  readonly validDayTo?: number;
  /** The annual rate. */
  percentValue?: string;
  /** The rate depends on the day of the term. */
  readonly useProgressiveRate?: boolean;
  readonly progressiveRates?: RateBand | readonly RateBand[] | null;
  /** Where the interest may go. */
  readonly percentOnDeposit?: boolean;
  readonly percentOnAccount?: boolean;
  readonly percentOnCard?: boolean;
  /** Money may be added, or taken out early. */
  readonly move?: boolean;
  readonly remove?: boolean;
  readonly paymentPercentSchedule?: PaymentPercentSchedule;
  readonly favourites?: unknown;
  readonly imageUrl?: string;
  readonly image?: string;
  /** Without a term: set when the catalogue is prepared. */
  isDemand?: boolean;
}

interface RateBand {
  readonly dayFrom: number;
  readonly dayTo: number;
  readonly rate: string | number;
}

export interface PaymentPercentSchedule {
  readonly id: number;
  readonly name?: string;
  readonly code?: PaymentPercentScheduleCode | (string & {}) | number;
  /** The record names no schedule. */
  readonly empty?: boolean;
}

export interface DepositTerms {
  readonly amount: number;
  readonly day?: number | null;
  readonly demandOnly?: boolean;
}

export interface DepositIncome {
  readonly depositIncome: number;
  readonly fullDepositAmount: number;
}

/** An offer with what it brings for the chosen amount and term. */
export interface DepositOffer extends DepositProduct, DepositIncome {
  readonly amount: number;
  readonly day: number;
}

export interface DepositSettings {
  /** The customer chooses any number of days in the offer's range; else the offer's own term holds. */
  readonly selectAnyPeriod: boolean;
}

export interface PreparedDeposits {
  /** The highest rate first. */
  readonly deposits: readonly DepositProduct[];
  readonly settings: DepositSettings;
}

export interface DepositFilters {
  readonly demandOnly: boolean;
  readonly currency: string;
  readonly amount: number;
  readonly day: number;
  readonly move: boolean;
  readonly remove: boolean;
  /** "irrelevant" or the id of a schedule. */
  readonly paymentPercentSchedule: 'irrelevant' | number;
  readonly percentPayment: 'irrelevant' | 'percentOnDeposit' | 'percentOnAccountOrCard';
}

/** The filters that are set in the filters window. */
export type WindowFilters = Omit<DepositFilters, 'currency' | 'amount' | 'day'>;
