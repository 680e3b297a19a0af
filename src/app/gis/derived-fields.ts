import { formatExpiredDiscount, formatTaxOrLegal } from '@app/core/utils/charge-texts';
import type { GisInvoice } from './invoices.types';

/** The charge with the display texts that are derived from its fields. */
export function withDerivedFields(invoice: GisInvoice): GisInvoice {
  const { legalAct, taxdocnum, oldDiscountSize, oldDiscountDate } = invoice;
  return {
    ...invoice,
    ...((legalAct || taxdocnum) && { taxOrLegal: formatTaxOrLegal(legalAct, taxdocnum) }),
    ...(oldDiscountSize && oldDiscountDate && { oldDiscount: formatExpiredDiscount(oldDiscountSize, oldDiscountDate) }),
  };
}
