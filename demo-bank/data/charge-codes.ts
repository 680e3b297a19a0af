import { day } from '../core/days.ts';
import { stateDuties } from './charges.ts';
import { taxNumber } from './numbers.ts';

const museum = {
  docType: 'doc_invoice_qr_sbp',
  corrBrandname: 'Музей Заречья',
  corrFullname: 'ГБУК «Краеведческий музей Заречья»',
  corrBankName: 'Отделение Заречье',
  corrInn: taxNumber('780440118'),
  invoiceDate: day(0),
  currCode: '810',
  currCodeIso: 'RUB',
};

/**
 * Government charges as QR codes: the text of a scanned code, and what the bank reads from it. A "doc_invoice" comes as it
 * is; of any other type the scan makes a document.
 */
export const chargeCodes: Readonly<Record<string, { docType: string; [field: string]: unknown }>> = {
  'https://qr.gov.example/POSHLINA': { ...stateDuties()[0], docType: 'doc_invoice' },
  'https://qr.gov.example/BILET': {
    ...museum,
    uin: '05478040000000540118',
    sbpComment: 'Входной билет, взрослый',
    amount: '450.00',
    sbpScenario: 'C2G_FIXED_SUM',
  },
  'https://qr.gov.example/POMOSCH': {
    ...museum,
    uin: '05478040000000540225',
    sbpComment: 'Пожертвование на реставрацию',
    sbpScenario: 'C2G_OPEN_SUM',
    sbpRedirectUrl: 'https://museum.example/thanks',
  },
};
