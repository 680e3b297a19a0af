import type { SbpPermission } from '@app/core/settings/server-setting-keys';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { DocumentRecord, OrderSummary, PaymentInitData, SbpSubSettings } from '@app/documents/documents.types';
import type { GroupedProducts, SbpLinkPayInfo } from '@app/accounts/products.types';

/** @spare */
export type SbpDocType =
  /** A transfer by phone number, and a payment by QR code. */
  | 'doc_sbp_transferbyphone'
  | 'doc_sbp_transferbyqrcode'
  /** The customer asks another bank for his money; another bank asks this one. */
  | 'doc_sbp_request_pull'
  | 'doc_sbp_transfer_pull'
  /** The banks that may take money without asking. */
  | 'doc_sbp_set_pull_banks'
  | 'doc_sbp_del_defaultbank'
  /** A shop wants to be bound to an account. */
  | 'request_sbp_link_pay';

/** A document of fast payments. Compare its status in lower case. */
export interface SbpDocument extends DocumentRecord {
  /** The bank's words for the status. */
  statusCaption?: string;
  accId?: string;
  registerStamp?: string;
  /** The calling code of the payee's country. */
  codeE164?: string;
  mask?: string;
  /** The bank that a request for money is to go to, or has come from. */
  sbpReceiverBankId?: string;
  sbpReceiverBankName?: string;
}

/** A document that waits to be confirmed. */
export interface SbpCreatedDocument {
  id: string;
  docType: string;
  docModule?: string;
}

/** An incoming request for money: to be answered, or why there is nothing to answer. */
export interface TransferPullRedirect {
  doc: SbpDocument;
  isRedirect: boolean;
  noRedirectMessage?: string;
}

/** A bank of the Faster Payments System. */
export interface SbpMember {
  id: string;
  memberId: string;
  memberNameRus: string;
}

/** A country of the directory of phone numbers. */
export interface SbpCountryCode {
  id: string;
  /** Calling code, digits only. */
  codeE164: string;
  countryName: string;
  /** How its numbers are written after the code: "0" for each digit. */
  mask?: string;
}

/** "0": success; "3011": the other bank did not answer in time; anything else is told by `errMsg`. */
export type SbpErrCode = '0' | '3011' | (string & {});

/** "I00000": success; "I05020": wrong code; "I05019": too many of them; "3011": told by `sbpRespDetail`. */
export type SbpRespCode = 'I00000' | 'I05020' | 'I05019' | '3011' | (string & {});

/** The first search finds the payee's bank, the second his name at the chosen one. */
export interface SbpClientSearch {
  check: boolean;
  /** His phone, digits only. */
  recipientId: string;
  accId: string;
  recipientBankId?: string;
  amount?: string;
  controlValue?: string;
  fastpaymentMessageId?: string;
  sbpComment?: string;
}

export interface SbpClientSearchResult {
  err?: SbpErrCode;
  errMsg?: string;
  /** The payee's default bank. */
  bankId?: string;
  fpMessageId?: string;
  controlValue?: string;
  /** The sender's name as the payee will see it. */
  senderPam?: string;
  /** A switch: the payee is the customer himself. */
  sbpOperationMe2me?: string | boolean;
  timemark?: string;
  recipient?: {
    pam?: string;
    name?: string;
    inn?: string;
    address?: string;
    bic?: string;
    accountNumber?: string;
  };
}

/** A transfer by phone number as the bank takes it. */
export interface SbpTransferByPhoneData {
  accId: string;
  amount: string;
  corrBankId: string;
  corrBankBik?: string;
  corrPhone: string;
  corrAccNumber?: string;
  corrFullname?: string;
  corrPam?: string;
  corrInn?: string;
  corrAddress?: string;
  isSelfBankTransfer: false;
  sbpControlValue?: string;
  sbpTimemark?: string;
  senderPam?: string;
  sbpComment?: string;
  sbpFpMessageId?: string;
  codeSbpCountryDocId?: string;
  agreeRules?: boolean;
  sbpOperationMe2me: boolean;
}

/** What a form needs before it opens. */
export interface SbpInitAnswer {
  accIdProducts?: GroupedProducts;
  docSettings?: DocSetting | DocSetting[];
}

export interface SbpIdentifyAnswer {
  err?: SbpErrCode;
  errMsg?: string;
  fpMessageId?: string;
  controlValue?: string;
}

/** Proves by an SMS code of the system's own that the phone is the customer's. */
export interface SbpBankRequest {
  accId?: string;
  sbpFpMessageId?: string;
  sbpControlValue?: string;
  sbpOtp: string;
  agreeRules?: boolean;
}

export interface SbpBankAnswer {
  id?: string;
  sbpRespCode?: SbpRespCode;
  sbpRespDetail?: string;
}

/** Texts of the switch that lets the customer's phone take part in fast payments. */
export interface SbpConnectAgreeRules {
  show: boolean;
  agreeText: string;
  notAgreeText: string;
  agreeRulesText?: string;
  url?: string;
  showUrl: false;
  defaultValue: boolean;
}

export interface SbpAgreementSetup {
  agreeText?: string;
  disagreeText?: string;
  agreeRulesUrl?: string;
  tariffUrl?: string;
  agreeSettings: { enabled?: boolean; text?: string; url?: string };
}

export interface SbpPullRequest {
  sbpReceiverBankId: string;
  amount: string;
  sbpComment?: string;
  accId?: string;
  agreeRules?: true;
}

export interface SbpPullBank {
  id: string;
  memberId: string;
  memberNameRus: string;
  /** The bank may take money without asking. */
  enabled: boolean;
}

export interface SbpPayJoinAnswer extends SbpCreatedDocument {
  /** Refused, whatever else comes with it. */
  errorText?: string;
  tokenIntentChallengeValue?: string;
  result?: string;
}

export interface SbpQrCommission {
  success: boolean;
  amount: string;
  /** The bank did not tell the fee: the amount is only a placeholder, and can be asked for again. */
  failed?: true;
  /** Why the request failed. */
  error?: unknown;
}

/** Who sells, as a code made for one purchase tells it. */
export interface SbpMerchant {
  merchantCountryCode?: string;
  merchantCity?: string;
  merchantInn?: string;
  merchantUrl?: string;
  salesMode?: string;
}

/** What a scanned code or a shop's link stands for. */
export interface QrDataResponse extends DocumentRecord, SbpMerchant {
  /** "01": the code of a till, "02": made for one purchase, "03": only binds an account. */
  sbpQrcTypeCode?: string;
  sbpQrcId?: string;
  amount?: string;
  description?: string;
  /** Tells the customer why a code can't be paid yet (`status` "UPDATE"). */
  message?: string;
  corrBrandname?: string;
  corrFullname?: string;
  corrBankId?: string;
  corrBankName?: string;
  sbpLegalEntity?: string;
  sbpSubscriptionId?: string;
  /** The shop's own name for the binding. */
  sbpSubscriptionName?: string;
  subscriptionPurpose?: string;
  /** The link back to the shop. */
  sbpRedirectUrl?: string;
}

/** Orders a binding. */
export interface SbpSubRequest extends SbpMerchant {
  /** The id of the scanned document, for a code that only binds. */
  id?: string;
  accId: number;
  agreeRules: boolean;
  isPayedByQrc: boolean;
  sbpQrcId?: string;
  sbpQrcTypeCode?: string;
  sbpLegalName?: string;
  sbpMemberId?: string;
  sbpBrandName?: string;
  subscriptionPurpose?: string;
  subscriptionName?: string;
  maxAmount?: string;
  sbpLegalEntity?: string;
  sbpSubscriptionName?: string;
  sbpSubscriptionId?: string;
}

/** A binding together with the product that pays. */
export interface SbpSubscription extends SbpLinkPayInfo {
  accId: string;
  /** For a card, its expiry date: the binding is listed with the card that is valid longest. */
  cardCloseDate?: string;
}

export interface SbpSubUpdate {
  accId: string | number;
  maxAmount?: number | string;
  subscriptionToken: string;
  subscriptionName?: string;
  sbpSubscriptionName?: string;
}

export interface SbpPermissions {
  settings: Record<(typeof SbpPermission)[SbpPermission], boolean>;
  /** At least one setting of fast payments is available. */
  isSbpBlock: boolean;
}

/** What the result page is opened with. */
export interface SbpDetailsState {
  id: string;
  docType: string;
  docModule?: string;
  /** Shown while the document is followed, and when it can't be read. */
  order?: OrderSummary;
  /** In seconds: how long the document is followed. */
  maxReqWaitSec?: number;
  qrDataResponse?: QrDataResponse;
  sbpSubSettings?: SbpSubSettings;
}

/** What the page of a binding that exists already is opened with. */
export interface SbpSubExistedState {
  /** The shop. */
  item: QrDataResponse & SbpLinkPayInfo;
  /** The account that is bound, and the most the shop may take from another one. */
  data: { accId?: string; maxAmount?: string };
  initData: PaymentInitData;
  subscriptionToken: string;
}

/** A code that isn't active yet, to be looked up again. */
export interface SbpQrUpdateState {
  /** The code as it was sent to the bank. */
  base64QR: string;
  /** Why the request failed. */
  message?: string;
  type: 'qr' | 'sub';
  /** Shown when the next look-up fails. */
  errorText: string;
}

/** A shop's wish to be bound: as it came with a code, or made from a payment. */
export type SbpSubTemplate = QrDataResponse & Partial<Omit<SbpSubRequest, 'accId' | 'agreeRules'>>;
