import type { ClientInfo } from '@app/core/customer/user-data.types';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { DocumentRecord } from '@app/documents/documents.types';
import type { CommissionAnswer } from '@app/documents/shared/commission';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import type { ShortProductCard } from '@app/accounts/products.types';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import type {
  GisInvoice,
  IdentityDocType,
  InvoiceListItem,
  InvoicePayResultItem,
  PayerDocument,
} from './invoices.types';
import type { InfoFieldConfig } from './shared/info-items';

/** From an account, through fast payments, and by a government QR code. */
export type InvoiceDocType = 'doc_invoice' | 'doc_invoice_sbp' | 'doc_invoice_qr_sbp';

/** What the form of a payment needs. */
export interface GisInitData {
  products: ShortProductCard[];
  docSettings: DocSetting[];
  /** The request failed: an empty list doesn't mean that there are no accounts. */
  failed?: true;
  error?: unknown;
}

export interface GisCommission {
  amount: number;
  /** The bank did not tell the fee: the amount is only a placeholder, and can be asked for again. */
  failed?: true;
  error?: unknown;
}

/** The fee of a charge as `Commission` takes it, with the result of the account's limit check. */
export interface GisFee extends CommissionAnswer {
  /** Why the account can't pay. */
  limitError?: string;
}

/** What one charge is paid with. A QR code is named by the `id` of its document, everything else by its identifier. */
export interface GisPayment {
  agreeRules?: boolean;
  invoiceIdentifier?: string;
  id?: string;
  accId: string;
  amount?: number;
}

/** A payment as asked for its commission: a charge from the list is named by its `id`, unless SBP pays it. */
export type GisCommissionRequest = Required<Pick<GisPayment, 'accId' | 'amount'>> &
  Pick<GisPayment, 'id' | 'invoiceIdentifier'>;

/** A charge that was scanned, and the document that waits to pay it. */
export interface QrInvoice extends GisInvoice {
  docType?: string;
  corrBrandname?: string;
  sbpComment?: string;
  /** The link back to the site or app that showed the code. */
  sbpRedirectUrl?: string;
}

/** Several payments under one code, and what the bank says of each charge. */
export interface InvoicesOrder extends OrderedDocument {
  readonly items: readonly InvoicePayResultItem[];
}

// What the pages are opened with

export interface GisDocumentState {
  document: GisInvoice;
}

export interface GisDocumentInfoState {
  document: GisInvoice;
  /** The rows to show; by default those of a charge. */
  info?: readonly InfoFieldConfig[];
  /** On unless it says otherwise. */
  withSbpLogo?: boolean;
}

export interface GisPaymentState {
  document: GisInvoice | QrInvoice;
  clientInfo?: ClientInfo;
  isSbp: boolean;
  isQrSbp?: boolean;
}

export interface GisPaymentResultState {
  /** The document that pays, with the captions that the bank shows itself. */
  document: DocumentRecord;
  isSbp: boolean;
  isQrSbp: boolean;
}

export interface InvoicesPaymentState {
  /** The charges, in the order in which they were marked. */
  invoices: readonly InvoiceListItem[];
}

export interface InvoicesResultState {
  invoices: readonly InvoicePayResultItem[];
  ids: readonly string[];
  amount: number;
  /** What the amount leaves out. */
  feeNote?: string;
}

export interface InvoicesRequisitesState {
  requisites: readonly InfoListItem[];
}

export type InvoicesDocumentState =
  { document: PayerDocument; mode: 'edit' } | { document: IdentityDocType; mode: 'create' };
