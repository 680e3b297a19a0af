import { day } from '../core/days.ts';
import { pageOf } from '../core/site.ts';
import { stateDuties, type Charge } from './charges.ts';
import { taxNumber } from './numbers.ts';

const museum = {
  corrBrandname: 'Музей Заречья',
  corrFullname: 'ГБУК «Краеведческий музей Заречья»',
  corrBankName: 'Отделение Заречье',
  corrInn: taxNumber('780440118'),
  invoiceDate: day(0),
  currCode: '810',
  currCodeIso: 'RUB',
};

/** Charges by the text of their QR codes. */
export const chargesByCode: Readonly<Record<string, Charge>> = { 'https://qr.gov.example/POSHLINA': stateDuties()[0] };

/** What else a code may ask to be paid to the state: the scan makes a document of it. */
export const museumCodes: Readonly<Record<string, object>> = {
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
    sbpRedirectUrl: pageOf('Музей Заречья'),
  },
};
