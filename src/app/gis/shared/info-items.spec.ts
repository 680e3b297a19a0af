import { describe, expect, it } from 'vitest';
import {
  buildInfoItems,
  gisInvoiceInfoFields,
  gisInvoicePaymentInfoFields,
  gisInvoiceResultFields,
  qrSbpInvoiceInfoFields,
  qrSbpInvoiceResultFields,
  type InfoFieldConfig,
} from './info-items';

const fixed = {};
const open = { sbpScenario: 'C2G_OPEN_SUM' };

describe('rows of a charge', () => {
  const keys = (fields: InfoFieldConfig[]): unknown[] => fields.map(({ key }) => key);

  it.each<[string, InfoFieldConfig[], number, string[], string[]]>([
    ['a charge', gisInvoiceInfoFields(), 26, ['uin', 'taxOrLegal'], ['oldDiscount', 'comissionAmount']],
    ['a charge with its account', gisInvoicePaymentInfoFields(), 27, ['accNumber', 'uin'], ['comissionAmount']],
    ['a payment', gisInvoiceResultFields(), 33, ['accNumber', 'uin'], ['bizmsgid', 'statusCaption']],
    ['a code', qrSbpInvoiceInfoFields(fixed), 11, ['corrBrandname', 'corrFullname', 'corrInn'], ['amount']],
    ['a code with an open sum', qrSbpInvoiceInfoFields(open), 10, ['corrBrandname'], ['factKpp', 'comissionAmount']],
    ['a payment by code', qrSbpInvoiceResultFields(open), 17, ['accNumber'], ['sbpFpMessageId', 'statusCaption']],
  ])('are those of %s', (_, fields, count, first, last) => {
    expect(fields).toHaveLength(count);
    expect(keys(fields.slice(0, first.length))).toEqual(first);
    expect(keys(fields.slice(-last.length))).toEqual(last);
  });

  it('title the sum of a QR code by whether the payer sets it', () => {
    const title = (document: object): string | undefined =>
      qrSbpInvoiceResultFields(document).find(({ key }) => key === 'amount')?.title;
    expect([title(fixed), title(open)]).toEqual(['Сумма начисления', 'Сумма платежа']);
  });

  it.each<[string, object, unknown]>([
    ['a tax document in place of a ruling', { legalAct: '0', taxdocnum: '17' }, '17'],
    ['a known category', { category: 'TRNS0001' }, 'Проезд по платной дороге'],
    ['another category', { category: 'FSSP' }, 'FSSP'],
    ['a day', { paymentTerm: '2027-03-05T00:00:00' }, '05.03.2027'],
    ['a moment to the minute', { offenseDate: '2027-03-05T08:41:30' }, '05.03.2027 08:41'],
    ['the latest moment', { changeStamp: '2027-03-05T08:00', executeStamp: '2027-03-05T09:00' }, '05.03.2027 09:00'],
    ['a discount', { discountSize: '12.50' }, '12.5 %'],
    ['a missed discount', { oldDiscountSize: '50.00', oldDiscountDate: '2027-02-01' }, '50% (истекла 01.02.2027)'],
    ['no commission told as text', { comissionAmount: '0' }, '0'],
  ])('show %s', (_, document, value) => {
    const [sbp, ...rows] = buildInfoItems(document, gisInvoiceResultFields());
    expect(sbp).toEqual({ title: 'sbp', value: 'sbp' });
    expect(rows.map((row) => row.value)).toEqual([value]);
  });

  it('colour the state, write sums with their currency and leave out what is empty', () => {
    const document = {
      status: 'decline',
      statusCaption: 'ОТКАЗАН',
      amount: '375.00',
      comissionAmount: 0,
      currCode: '810',
    };
    expect(buildInfoItems(document, gisInvoiceResultFields()).slice(1)).toEqual([
      { title: 'Сумма платежа', value: '375.00', amount: true, currencyCode: '810' },
      { title: 'Статус', value: 'Отказан', class: 'error' },
    ]);
  });
});
