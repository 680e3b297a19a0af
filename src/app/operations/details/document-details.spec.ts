import { expect, expectTypeOf, it } from 'vitest';
import type { DisplayKey } from '../operation-kinds';
import { documentDetails } from './document-details-builders';

/** Each field holds its own name, but for those whose value decides what is shown. */
const filled = (values: object): never =>
  new Proxy(values, { get: (known, name: string) => (name in known ? Reflect.get(known, name) : name) }) as never;

const values = {
  ...{ amount: '100', payAmount: '110', comissionAmount: '3', commissionAmount: '4', amountAll: '113' },
  ...{ accCurrIso: 'RUR', corrAccCurrIso: 'USD', currCodeIso: 'EUR', currCode: '978', status: 'end' },
  ...{ additionalData: undefined, repaymentType: '1', sbpOperType: 'C2BDISPUTE' },
  pays: ['2', '9', '9'].map((amount) => ({ amount })),
};
const operation = filled({ dateClient: '2027-03-05T09:30' });

const kinds = [
  ...['invoiceDoc', 'selfFreeDocument', 'payTransferRurDocument', 'payTransferRurDocument to a firm'],
  ...['payTransferCurrDocument', 'payTransferCurrDocument to a firm', 'paymentServiceDocument'],
  ...['best2PayTransferDocument', 'transferByPhoneSbpDocument', 'sbpIncomingTransferDocument'],
  ...['sbpRequestPullDocument', 'sbpTransferPullDocument', 'sbpTransferByQrCodeDocument', 'sbpRefundByQrCodeDocument'],
  ...['changeCardPinCodeRequest', 'sbpRefundCashbackDocument', 'sbpIncomingCashbackDocument'],
  ...['sbpOutgoingDisputeDocument', 'sbpIncomingDisputeDocument', 'sbpLinkPayDocument', 'repaymentCreditDocument'],
  ...['delDefaultBankSbpDocument', 'cashLoanDocumentKalvord', 'invoiceSbpDocument', 'sbpInvoiceByQrCodeDocument'],
] as const;

function rowsOfKind(kind: string): string {
  const [key, firm] = kind.split(' to a ');
  const document = filled(firm ? { ...values, corrDirection: '1' } : values);
  const rows = documentDetails(key, document, { products: [], operation }).map((row) => {
    const { title, value, amount, currencyCode, phone, document: country, class: mark } = row;
    const marks = [amount && `in ${currencyCode ?? 'no currency'}`, phone && 'phone', country && 'with country', mark];
    return [`  ${title}: ${value}`, ...marks.filter(Boolean)].join(', ');
  });
  return [kind, ...rows, ''].join('\n');
}

const valuesOf = (key: string, document: object) =>
  documentDetails(key, document as never, { products: [], operation }).map(({ value }) => value);

it('a fee and a rate of 0 are told, also when they come as numbers', () => {
  expect(valuesOf('payTransferRurDocument', { comissionAmount: 0, accCurrIso: 'RUR' })).toEqual(['0,00 ₽']);
  expect(valuesOf('cashLoanDocumentKalvord', { creditPercent: 0 })).toEqual(['0%']);
});

it('a fee in the currency that arrives counts in the total of a transfer to oneself', () => {
  const transfer = { amount: '100', payAmount: '100', comissionAmount: '3', amountAll: '103', corrAccCurrIso: 'RUB' };
  expect(valuesOf('selfFreeDocument', { ...transfer, accCurrIso: 'RUR' })).toEqual(['100,00 ₽', '3,00 ₽', '103,00 ₽']);
});

/** After a change that is meant, delete the table: the next run writes it anew. */
it('the rows of every kind of document are those of the table', async () => {
  expectTypeOf<DisplayKey>().toExtend<(typeof kinds)[number]>();
  await expect(kinds.map(rowsOfKind).join('\n')).toMatchFileSnapshot('document-details.txt');
});
