import type { AgreeSettings } from '@app/core/settings/doc-setting.types';

interface LoanPayment {
  payDate: string;
  amount: string | number;
}

/** A cash loan that the bank has prepared and the customer has yet to sign. */
export interface RfclDocument {
  id: string;
  docModule?: string;
  docType: string;
  creditAmount?: string | number;
  /** Letters or numeric code. */
  creditCurrIso?: string;
  creditPercent?: string | number;
  /** The term in months. */
  paysCount?: string | number;
  pays?: LoanPayment | LoanPayment[];
  contractEndDate?: string;
  accNumber?: string;
  branchName?: string;
  bic?: string;
  correspondentAccount?: string;
  fullname?: string;
  alias?: string;
  info?: string;
  typeCaption?: string;
  productType?: string;
  /** @spare */
  nextPayDate?: string;
  /** Of the first payment; what is due each month tells `monthlyPayment`. @spare */
  nextAmountPay?: string | number;
}

/** What the bank says about signing the loan. */
export interface RfclSetup {
  VIEW_URL_TO_GENERAL_CONDITIONS?: boolean;
  URL_TO_GENERAL_CONDITIONS?: string;
  /** Read after the signing. */
  TEXT_COOLING_PERIOD?: string;
  agreeSettings: AgreeSettings;
}

export interface RfclSettings {
  /** Without an `id` nothing waits for a signature. */
  document: Partial<RfclDocument> & { pays: LoanPayment[] };
  setup: RfclSetup;
}
