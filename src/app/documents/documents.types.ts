import type { PageState, PlainAddress } from '@app/core/navigation/page-states';
import type { AgreeSettings, DocSetting } from '@app/core/settings/doc-setting.types';
import type { PaymentDetailItem } from '@app/core/utils/payment-details.types';
import type { GroupedProducts, ShortProductCard } from '@app/accounts/products.types';
import type { OrderedDocument } from './shared/document-flow.types';

/** Types of the documents that many screens know. Requests about products carry further codes. */
export type DocumentType =
  /** Rubles by requisites, also to the customer's own account in another bank. */
  | 'doc_pay_transfer_rur'
  | 'doc_pay_transfer_curr'
  /** Between own accounts. */
  | 'doc_pay_selffree'
  /** Currency exchange between own accounts. */
  | 'doc_pay_selfconv'
  | 'doc_pay_selfbank'
  | 'doc_pay_credit'
  /** To a provider, mobile phones included. */
  | 'doc_service'
  /** From card to card, through the outside provider. */
  | 'best2pay_transfer'
  | 'doc_sbp_transferbyphone'
  | 'doc_sbp_transferbyqrcode'
  /** A government charge, and the ways to pay it through fast payments. */
  | 'doc_invoice'
  | 'doc_invoice_sbp'
  | 'doc_invoice_qr_sbp';

/**
 * States of a document, to be compared in lower case. While one contains "send", the document is on its way.
 * @spare
 */
export type DocumentStatus =
  | 'new'
  | 'draft'
  | 'wait_confirm'
  | 'end'
  | 'decline'
  | 'cancel'
  | 'delete'
  | 'antifraud_decline'
  /** Held by the bank's fraud check. */
  | 'antifraud_suspicious'
  /** Final for "doc_invoice_sbp". */
  | 'gis_notify';

/** A document as the bank tells it: beside these, the fields of its type. */
export interface DocumentRecord {
  id?: string;
  docType?: string;
  docModule?: string;
  status?: string;
  /** Why the bank refused it. */
  declineInfo?: string;
  [field: string]: unknown;
}

/**
 * Settings by name. Whatever looks like a switch is a boolean, also a size or a sum of "1" or "0": read those with
 * `settingNumber`.
 */
export type DocSettingsMap = Readonly<Record<string, string | boolean | undefined>>;

/** What the bank answers to a create request with an empty body: what the form of this document needs. */
export interface DocumentInitAnswer {
  /** Products grouped by type: from where, and to where, the customer can pay. */
  accIdProducts?: GroupedProducts;
  corrAccIdProducts?: GroupedProducts;
  docSettings?: DocSetting | DocSetting[];
}

/** A `DocumentInitAnswer` prepared for a payment screen. */
export interface PaymentInitData {
  allSettings: DocSettingsMap;
  agreeSettings: AgreeSettings;
  accIdProducts: ShortProductCard[];
}

export interface AccLimitsCheck {
  currentLimit?: string | number;
  /** The bank's words for an exceeded limit. */
  limitErrText?: string;
  /** The amount is above the limit. */
  accLimitsError: boolean;
}

/** Fast payments look and end differently. */
export type PaymentKind = 'sbp' | 'sbp-qr';

export interface Attachment {
  name: string;
  file: Blob;
}

interface OrderToConfirm {
  title?: string;
  details: readonly PaymentDetailItem[];
  totalAmount?: PaymentDetailItem;
  /** The button's caption; "Оплатить" by default. */
  confirmText?: string;
  type?: PaymentKind;
  /** By default the type of the created document. */
  docType?: string;
  /** Creates the document; `binding` is what `bind` has returned. */
  create?: (binding?: OrderedDocument) => Promise<OrderedDocument>;
  /** Binds the account to the shop, before the payment. */
  bind?: () => Promise<OrderedDocument>;
  documentID?: string;
  /** Tells the screen below that the payment was confirmed. */
  onPaid?: () => void;
  /** What "repeat" opens the form with. */
  params: object;
  /** Go to the bank together with the document. */
  attachments?: readonly Attachment[];

  successTitle?: string;
  successMessage?: string;
  successSendText?: string;
  /** The document can only be sent by e-mail, neither kept as a template nor repeated. */
  successSendOnly?: boolean;
  successRedirect?: PlainAddress;
  /** Whom the customer pays. */
  payee?: string;
  sbpSubSettings?: SbpSubSettings;
}

/** A page that follows the document, in place of the success screen, and what it is told beside the order. */
interface FollowedOutcome extends Pick<
  PageState<'sbp-details'>,
  'docModule' | 'docType' | 'maxReqWaitSec' | 'qrDataResponse'
> {
  customRedirect: 'sbp-details';
}

/** What a payment screen hands to the page "confirm": with `create`, or with a document that exists already. */
export type ConfirmPaymentState = OrderToConfirm & (FollowedOutcome | { customRedirect?: undefined });

/** What the customer sees large of an order. */
export interface OrderSummary {
  /** Fees included. */
  readonly sum?: unknown;
  readonly currency?: string | number;
  readonly payee?: string;
}

/** The binding of an account to a shop, ordered together with a payment by QR code. */
export interface SbpSubSettings {
  /** The bank offers it, before the payment or after it. */
  enabled?: boolean;
  type?: 'BEFORE_PAY' | 'AFTER_PAY' | (string & {});
  hint?: string;
  /** The accounts that can be bound after the payment. */
  productCards?: readonly ShortProductCard[];
  maxAmountEnabled?: boolean;
  subscriptionNameEnabled?: boolean;
  /** The customer wants the binding. */
  checked?: boolean;
  /** His account is bound to this shop already. */
  isExistSub?: boolean;
  maxAmount?: string;
  subscriptionName?: string;
  /** The binding's name, where the shop sets it itself. */
  sbpSubscriptionName?: string;
  /** The document of the binding, once there is one. */
  docId?: string;
  docModule?: string;
  docType?: string;
}

/** What a finished document was made from, to keep it as a template or to order it again. */
export interface RepeatRecord {
  docType?: string;
  docModel?: Record<string, unknown>;
  /** A ready name for the template. */
  templateName?: string;
  /** Called before "Повторить" leads back to the form, which may have paid this very request. */
  again?: () => void;
}

/** What is offered for a finished document. */
export type DocumentAction = 'details' | 'favorites' | 'send' | 'save' | 'print' | 'replay' | 'return';

/** What the page "successful-payment" is opened with. */
export interface SuccessfulPaymentState {
  pageTitle: string;
  successfulPaymentId: string;
  repeat: RepeatRecord;
  isSendOnly: boolean;
  isCustomContinue: boolean;
  successRedirect: PlainAddress;
}
