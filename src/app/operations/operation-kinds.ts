import type { DocumentAction } from '@app/documents/documents.types';
import type { Operation } from './operations.types';

interface OperationKind {
  /** The member under which the bank hands out the document to be shown; the rows of "Детали" go by it. */
  readonly key?: string;
  /** What the customer can do with it in the history. */
  readonly actions?: readonly DocumentAction[];
  /** One of the Faster Payments System. */
  readonly sbp?: true;
  /** Brings money in. */
  readonly incoming?: true;
  /** Gives money back: it comes in, too, but bears no plus. */
  readonly returned?: true;
  /** In place of the words that come with the document. */
  readonly title?: string;
  /** In place of the subcategory of the spending statistics. */
  readonly subcategory?: string;
  /** Bears the name of the shop, if that comes. */
  readonly ofShop?: true;
  /** Bears the name under which an account is bound to a shop. */
  readonly ofSubscription?: true;
  /** What stands below the title in place of the state: these words, or the document's own name. */
  readonly line?: string | { readonly of: 'name' };
  /** It costs what the charge and the fee come to. */
  readonly withFee?: true;
  /** The account that the bank names with it says nothing. */
  readonly hidesProduct?: true;
}

/** The source of what the bank tells from the customer's latest documents, before its statistics know of it. */
export const latestDocuments = 'last_document';
export const isLatest = ({ transactionInfo }: Operation): boolean =>
  transactionInfo.datasourceExtRef === latestDocuments;

const repeatable = ['favorites', 'send', 'replay'] as const;
const printable = ['send', 'save'] as const;
const outgoingDispute = 'Исходящий диспут СБП';
const incomingDispute = 'Входящий диспут СБП';

/** What the history knows of each kind of document, by its type. */
const kinds = {
  doc_sbp_transferbyphone: { key: 'transferByPhoneSbpDocument', actions: printable, sbp: true },
  incoming_transfer_sbp: { key: 'sbpIncomingTransferDocument', actions: printable, sbp: true, incoming: true },
  doc_sbp_transfer_pull: { key: 'sbpTransferPullDocument', actions: printable, sbp: true },
  doc_sbp_request_pull: { key: 'sbpRequestPullDocument', actions: printable, sbp: true, incoming: true },
  doc_sbp_transferbyqrcode: {
    key: 'sbpTransferByQrCodeDocument',
    actions: printable,
    sbp: true,
    ofShop: true,
    line: { of: 'name' },
  },
  doc_sbp_refundbyqrcode: {
    key: 'sbpRefundByQrCodeDocument',
    actions: printable,
    sbp: true,
    incoming: true,
    ofShop: true,
    line: { of: 'name' },
  },
  doc_sbp_set_pull_banks: { sbp: true },
  doc_sbp_setdefaultbank: { sbp: true },
  request_sbp_joining_acc: { sbp: true },
  request_sbp_connect: { sbp: true },
  doc_invoice_sbp: { key: 'invoiceSbpDocument', actions: printable, sbp: true, withFee: true },
  doc_invoice_qr_sbp: { key: 'sbpInvoiceByQrCodeDocument', actions: ['print'], sbp: true, withFee: true },
  outgoing_dispute_sbp: {
    key: 'sbpOutgoingDisputeDocument',
    actions: printable,
    sbp: true,
    title: outgoingDispute,
    subcategory: outgoingDispute,
  },
  incoming_dispute_sbp: {
    key: 'sbpIncomingDisputeDocument',
    actions: printable,
    sbp: true,
    returned: true,
    title: incomingDispute,
    subcategory: incomingDispute,
  },
  refund_cashback_sbp: {
    key: 'sbpRefundCashbackDocument',
    actions: printable,
    sbp: true,
    ofShop: true,
    line: 'Возврат кешбэка через СБП',
  },
  incoming_cashback_sbp: {
    key: 'sbpIncomingCashbackDocument',
    actions: printable,
    sbp: true,
    incoming: true,
    ofShop: true,
    line: 'Выплата кешбэка через СБП',
  },
  request_sbp_link_pay: { key: 'sbpLinkPayDocument', sbp: true, ofSubscription: true },
  doc_sbp_del_defaultbank: { key: 'delDefaultBankSbpDocument', sbp: true, hidesProduct: true },
  doc_invoice: { key: 'invoiceDoc', actions: ['send'], withFee: true },
  doc_pay_transfer_rur: { key: 'payTransferRurDocument', actions: repeatable },
  doc_pay_transfer_curr: { key: 'payTransferCurrDocument', actions: repeatable },
  doc_pay_selffree: { key: 'selfFreeDocument', actions: repeatable },
  doc_pay_selfconv: { actions: repeatable },
  doc_pay_selfbank: { actions: printable },
  doc_pay_credit: { actions: repeatable },
  doc_service: { key: 'paymentServiceDocument', actions: repeatable },
  best2pay_transfer: { key: 'best2PayTransferDocument', actions: repeatable },
  request_repayment_credit: { key: 'repaymentCreditDocument' },
  request_change_pin_code: { key: 'changeCardPinCodeRequest' },
  doc_req_for_cash_loan_kalvord: {
    key: 'cashLoanDocumentKalvord',
    title: 'Подписание Индивидуальных условий',
    hidesProduct: true,
  },
} as const satisfies Readonly<Record<string, OperationKind>>;

type Kinds = typeof kinds;

/** Every kind that can be shown has its rows under this name. */
export type DisplayKey = Extract<Kinds[keyof Kinds], { key: string }>['key'];

/** A type that the app doesn't know has nothing of its own. */
export const kindOf = (docType: string): OperationKind =>
  Object.hasOwn(kinds, docType) ? kinds[docType as keyof Kinds] : {};

const typesWith = (mark: 'sbp' | 'incoming'): string[] => Object.keys(kinds).filter((type) => kindOf(type)[mark]);

/**
 * Documents of the Faster Payments System.
 * @spare
 */
export const sbpDocTypes: readonly string[] = typesWith('sbp');

/**
 * Those that bring money in.
 * @spare
 */
export const sbpIncomingDocTypes: readonly string[] = typesWith('incoming');
