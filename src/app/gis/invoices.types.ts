import type { WritableSignal } from '@angular/core';
import type { InputMask } from '@app/core/utils/masks';
import type { AlertNodes } from '@app/core/alerts/alerts.types';

/** A government charge as the bank tells it: amounts are decimal texts, dates "YYYY-MM-DD". */
export interface GisInvoice {
  id?: string;
  /** The identifier under which the charge is paid. */
  invoiceIdentifier?: string;
  /** The number a payer finds it by: 20 or 25 digits. */
  uin?: string;
  description?: string;
  /** To be paid now; the original amount is the one without the discount. */
  amount?: string;
  amountOriginal?: string;
  /** In percent, and its last day. */
  discountSize?: string;
  discountDate?: string;
  /** A discount that the payer has missed. */
  oldDiscountSize?: string;
  oldDiscountDate?: string;
  /** "810" and "643" both mean rubles. */
  currCode?: string;
  currCodeIso?: string;
  invoiceDate?: string;
  docDate?: string;
  /** To be paid by this day. */
  paymentTerm?: string;
  /** "TRNS0001", "TRNS0002": toll roads. */
  category?: string;
  corrName?: string;
  offensePlace?: string;
  offenseDate?: string;

  payerIdentifierGroupName?: string;
  payerIdentifierTypeName?: string;
  payerIdentifier?: string;
  inn?: string;
  invoicePayerName?: string;
  /** Who really pays. */
  factFullname?: string;
  factInn?: string;
  factKpp?: string;

  corrFullname?: string;
  corrInn?: string;
  corrKpp?: string;
  corrAccNumber?: string;
  corrBankBik?: string;
  corrBankName?: string;
  corrBankCorrAccount?: string;
  corrBankPlace?: string;

  /** Fields 101 and 104 to 109 of a budget payment. */
  stat?: string;
  kbk?: string;
  okato?: string;
  ground?: string;
  tax1?: string;
  tax2?: string;
  tax3?: string;
  taxdocnum?: string;
  taxdocdate?: string;

  legalAct?: string;
  additionalData?: Readonly<Record<string, unknown>>;
  additionalOffense?: Readonly<Record<string, unknown>>;
  /** Empty or with "SBPError": no payment through fast payments. */
  requisiteCheckCode?: string;
  /** "C2G_OPEN_SUM": the payer says how much. */
  sbpScenario?: string;
  /** Written by the payment screens. */
  comissionAmount?: string;

  /** The ruling or tax document behind the charge. */
  taxOrLegal?: string;
  /** "50% (истекла 01.02.2024)" */
  oldDiscount?: string;
}

/** One charge of the list. */
export interface InvoiceListItem {
  id: string;
  name?: string;
  category: string;
  amount?: string;
  amountOriginal?: string;
  discountSize?: string;
  currency?: string;
  currCodeIso?: string;
  date?: string;
  icon: 'nalog';
  info: GisInvoice;
  /** Marked to be paid together with others. */
  selected: WritableSignal<boolean>;
}

/** An identity document by which the customer's charges are found. */
export interface PayerDocument {
  identityDocType: string;
  /** None before it is saved. */
  id?: string;
  name?: string;
  docNumber?: string;
  groupName: string;
  mask?: InputMask;
  payerId?: string;
  /** Tells a document from a type that it could be of. */
  type: false;
}

export interface IdentityDocType {
  identityDocType: string;
  name?: string;
  groupName: string;
  mask?: InputMask;
  payerId?: string;
  type: true;
}

export interface PayerDocumentGroup<T = PayerDocument> {
  name: string;
  icon: 'credit';
  docs: T[];
}

/** What became of one charge when several were paid together. */
export interface InvoicePayResultItem {
  /** The document that pays it. */
  docId?: string;
  /** The bank refuses it, and why. */
  invoiceIdentifier?: string;
  error?: unknown;
}

/** What the customer is asked before he confirms several payments. */
export interface InvoicesAlertMessage {
  message: AlertNodes;
  finalAmount: number;
}

/** The bank sends a single record in place of a list of one, and leaves an empty list out. */
export interface ChargesAnswer {
  docs?: GisInvoice | GisInvoice[];
}

export interface PayerAnswer {
  id?: string;
  docs?: PayerAnswerDocument | PayerAnswerDocument[];
}
interface PayerAnswerDocument {
  id: string;
  identityDocType: string | number;
  name?: string;
  docNumber?: string;
  groupName?: string;
}

export interface DocTypesAnswer {
  docs?: DocTypeAnswer | DocTypeAnswer[];
}
export interface DocTypeAnswer {
  id: string;
  name?: string;
  groupName?: string;
  /** "99 АА 999999", and which characters each of its signs stands for. */
  mask?: string;
  definitions?: Readonly<Record<string, string>>;
}

export interface PayerChange {
  id?: string;
  autoRequest: 'true';
  docs: Pick<PayerDocument, 'id' | 'identityDocType' | 'docNumber'>[];
}
