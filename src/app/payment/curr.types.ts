/** How a currency transfer finds its payee: 1 by IBAN and SWIFT, 2 by an account of this bank, 3 by a card of this bank. */
export type CurrDirection = 1 | 2 | 3;

export interface CurrCorrAccount {
  readonly curr_code: string;
}

export interface CommissionType {
  /** "OUR", "SHA" or "BEN": who pays the other banks. */
  readonly code: string;
  readonly description: string;
}

/** Somebody abroad to whom the customer has sent money. */
export interface Beneficiary {
  readonly iban: string;
  readonly fullname?: string;
  readonly countryCode?: string;
  readonly place?: string;
  readonly address?: string;
  readonly bankSwift?: string;
  readonly bankName?: string;
  readonly bankPlace?: string;
  readonly bankAddress?: string;
}

export interface Country {
  /** Numeric. */
  readonly code: string;
  readonly name: string;
  /** Two letters. */
  readonly mnemo2: string;
}

/** @spare */
export interface DomesticBank {
  readonly bik: string;
  readonly fullName: string;
}

export interface SwiftBank {
  readonly swift: string;
  readonly name?: string;
  /** Two letters. */
  readonly countryCode?: string;
  readonly place?: string;
  readonly address?: string;
}

/** What the form holds, by the names of its controls. */
export type CurrFormValue = Partial<Record<CurrControl, string | boolean | null>>;

export type CurrControl =
  | 'accId'
  | 'payAmount'
  | 'isMultiCurr'
  | 'amount'
  | 'currCode'
  | 'currRate'
  | 'isBankCurrRate'
  | 'commissionType'
  | 'chargesAccId'
  | 'chargesConvAccId'
  | 'corrIban'
  | 'corrAccNumber'
  | 'corrCardNumber'
  | 'corrFullname'
  | 'corrBankBik'
  | 'corrCountryCode'
  | 'corrPlace'
  | 'corrAddress'
  | 'corrBankSwift'
  | 'corrBankName'
  | 'corrBankCountryCode'
  | 'corrBankPlace'
  | 'corrBankAddress'
  | 'beneficiaryResidentRus'
  | 'beneficiaryLegalEntity'
  | 'intermediaryBankSwift'
  | 'intermediaryBankName'
  | 'intermediaryBankCountryCode'
  | 'intermediaryBankPlace'
  | 'intermediaryBankAddress'
  | 'corrIbanIntermediary'
  | 'description'
  | 'otherInformationForBank'
  | 'agreeRules'
  | 'notBusinessActivities'
  | 'mt103FullPay';

/** The transfer as the bank takes it. */
export type CurrTransferRequest = Readonly<Record<string, unknown>>;
