import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { customerLeft } from '@app/core/api/silent-errors';
import { failureText } from '@app/core/utils/errors';
import { AccountLimitsService } from '@app/documents/account-limits.service';
import { GisService } from './gis.service';

describe('GisService', () => {
  const get = vi.fn();
  const post = vi.fn();
  let service: GisService;

  beforeEach(() => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: { get, post } }] });
    service = TestBed.inject(GisService);
  });

  it('finds one charge or several, and adds the derived fields', async () => {
    get.mockResolvedValue({ docs: { uin: '1', legalAct: '0', taxdocnum: '17' } });
    expect(await service.getCharges('1')).toEqual([{ uin: '1', legalAct: '0', taxdocnum: '17', taxOrLegal: '17' }]);
    expect(get).toHaveBeenCalledWith('rest/personal/gis_gmp/getchargers?uin=1');
  });

  it('reads the settings of a payment by code, and has none after a failure', async () => {
    const setting = { name: 'AMOUNT/MAX', value: '5' };
    get.mockResolvedValueOnce({ docSettings: setting }).mockRejectedValueOnce({});
    expect(await service.getQrSbpInvoiceDocSettings()).toEqual([setting]);
    expect(await service.getQrSbpInvoiceDocSettings()).toEqual([]);
    expect(get).toHaveBeenCalledWith('rest/personal/sbp/invoice_by_qrcode/setup');
  });

  const docSettings = [
    { name: 'USER_MESSAGES/WARNING_IF_EMPTY', value: 'Начислений нет' },
    { name: 'USER_MESSAGES/IS_NEED_REQUEST_MESSAGE', value: 'Поиск не работает' },
  ];
  it.each([
    ['nothing was found', Promise.resolve({}), { errorText: 'Начислений нет' }],
    ['the search failed', { errorText: '500' }, { errorText: 'Поиск не работает' }],
    ['the customer has left', customerLeft, customerLeft],
  ])('fails with the bank’s own text when %s', async (_, answer, failure) => {
    get.mockImplementation(() => (answer instanceof Promise ? answer : Promise.reject(answer)));
    post.mockResolvedValue({ docSettings });
    await expect(service.getCharges('1')).rejects.toEqual(failure);
  });

  it.each([
    ['from an account', { id: '7' }, false, false, 'doc_invoice'],
    ['through fast payments', { invoices: { docId: '7' } }, true, false, 'doc_invoice_sbp'],
    ['by a code', { id: '7' }, true, true, 'doc_invoice_qr_sbp'],
  ])('creates the document that pays %s', async (_, answer, isSbp, isQrSbp, docType) => {
    post.mockResolvedValue(answer);
    const payment = { accId: '1', invoiceIdentifier: 'A', amount: 10 };
    expect(await service.payGisPayment(payment, isSbp, isQrSbp)).toEqual({ id: '7', docModule: 'tarnisfl', docType });
    expect(post.mock.lastCall![1]).toEqual(docType === 'doc_invoice_sbp' ? [payment] : payment);
  });

  it.each([
    ['a record', { errorText: 'Отказ' }, false],
    ['a text', 'Отказ', false],
    ['a reason as text', { invoices: { invoiceIdentifier: 'A', error: 'Отказ' } }, true],
    ['a reason as record', { invoices: [{ invoiceIdentifier: 'A', error: { errorMessage: 'Отказ' } }] }, true],
  ])('finds why the bank refuses in %s', async (_, answer, isSbp) => {
    post.mockResolvedValue(answer);
    await expect(service.payGisPayment({ accId: '1' }, isSbp)).rejects.toEqual({ errorText: 'Отказ' });
  });

  it('orders several payments as one', async () => {
    const items = [{ docId: '7' }, { invoiceIdentifier: 'B', error: 'Отказ' }, { docId: '8' }];
    post.mockResolvedValue({ invoices: items });
    expect(await service.paySpbInvoices([])).toMatchObject({ id: '7', ids: ['7', '8'], items });
  });

  it.each([
    [{ errorText: 'Отказ' }, 'Отказ'],
    [{ invoices: [] }, 'Ошибка сервера'],
    [null, 'Ошибка сервера'],
  ])('fails when the answer %j names none of several payments', async (answer, told) => {
    post.mockResolvedValue(answer);
    expect(await service.paySpbInvoices([]).catch(failureText)).toBe(told);
  });

  it('marks the commission as failed when the bank does not tell it', async () => {
    const payment = { accId: '1', amount: 10, id: '5' };
    post.mockResolvedValueOnce({ amount: '39.00' }).mockResolvedValueOnce({}).mockRejectedValueOnce('gone');
    expect(await service.calculateInvoiceCommission(payment)).toEqual({ amount: 39 });
    expect(await service.calculateInvoiceCommission(payment)).toEqual({ amount: 0 });
    expect(await service.calculateInvoiceCommission(payment)).toEqual({ amount: 0, failed: true, error: 'gone' });
  });

  it('checks the limit of the account against the total, or against the sum alone', async () => {
    const limitError = vi.spyOn(TestBed.inject(AccountLimitsService), 'limitError').mockResolvedValue('Лимит превышен');
    const payment = { accId: '1', amount: 10.1 };
    for (const fee of [{ amount: 0.2 }, { amount: 0, failed: true }] as const) {
      const limited = { ...fee, limitError: 'Лимит превышен' };
      expect(await service.withLimit(Promise.resolve(fee), payment, 'doc_invoice')).toEqual(limited);
    }
    expect(limitError.mock.calls.map(([{ amount }]) => amount)).toEqual(['10.30', '10.10']);
  });

  it.each([
    [undefined, true],
    ['', true],
    ['12: SBPError', true],
    ['OK', false],
  ])('the check code "%s" rules out fast payments: %s', (requisiteCheckCode, unfit) => {
    expect(service.isRequisiteCodeError({ requisiteCheckCode })).toBe(unfit);
  });
});
