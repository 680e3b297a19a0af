import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import type { ShortProductCard } from '@app/products/products.types';
import type { GisInvoice, InvoicePayResultItem } from './invoices.types';

/** From an account, through fast payments, and by a government QR code. */
export type InvoiceDocType = 'doc_invoice' | 'doc_invoice_sbp' | 'doc_invoice_qr_sbp';

/** What the form of a payment needs. */
export interface GisInitData {
  products: ShortProductCard[];
  docSettings: DocSetting[];
  /** The bank did not say: there may well be accounts. */
  failed?: true;
  error?: unknown;
}

export interface GisCommission {
  amount: number;
  /** The bank did not say: the amount is no more than a stand-in, and can be asked for again. */
  failed?: true;
  error?: unknown;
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
  /** Back to whoever showed the code. */
  sbpRedirectUrl?: string;
}

/** Several payments under one code, and what the bank says of each charge. */
export interface InvoicesOrder extends OrderedDocument {
  readonly items: readonly InvoicePayResultItem[];
}
