import type { ServerSettingKey } from '@app/core/settings/server-setting-keys';
import type { DocumentType } from './documents.types';

interface DocumentPage {
  /** Off: the bank does not offer this payment. */
  readonly switch: ServerSettingKey<'SERVICES/FL'>;
  readonly route: string;
  /** The route for repeating a finished document, where it differs from `route`. */
  readonly repeatRoute?: string;
}

/** The payment screens that can be opened filled, from a template or from a finished document. */
const documentPages: { readonly [Type in DocumentType]?: DocumentPage } = {
  doc_service: { switch: 'PAY/SERVICE', route: 'service' },
  doc_pay_transfer_rur: { switch: 'PAY/TRANSFER_RUR', route: 'rur', repeatRoute: 'payment/rur' },
  doc_pay_transfer_curr: { switch: 'PAY/TRANSFER_CURR', route: 'curr', repeatRoute: 'payment/curr' },
  doc_pay_selffree: { switch: 'PAY/SELF_FREE', route: 'selffree' },
  doc_pay_credit: { switch: 'PAY/CREDIT', route: 'credit' },
  doc_pay_selfconv: { switch: 'PAY/SELF_CONVERSION', route: 'currency-exchange' },
  best2pay_transfer: { switch: 'PAY/SELF_FREE', route: 'p2p' },
};

export const documentPage = (docType: string | undefined): DocumentPage | undefined =>
  documentPages[docType as DocumentType];
