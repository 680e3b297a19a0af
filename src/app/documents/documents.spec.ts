import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { AccountLimitsService } from './account-limits.service';
import { DocumentService } from './document.service';
import { DocumentSettingsService, settingNumber } from './document-settings.service';
import { PaymentsService } from './payments.service';

describe('what payment screens ask of the bank', () => {
  const get = vi.fn();
  const post = vi.fn();

  beforeEach(() => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [{ provide: ApiService, useValue: { get, post, API_URL: 'https://bank.example/api' } }],
    });
  });

  it('reads switches as booleans, and sums of "1" and "0" still as numbers', () => {
    const settings = TestBed.inject(DocumentSettingsService).parseDocSettings([
      { name: 'ON', value: '1' },
      { name: 'TEXT', value: 'Правила' },
      { name: 'MIN', value: '0' },
      { name: 'MAX', value: '15000.50' },
    ]);
    expect(settings).toEqual({ ON: true, TEXT: 'Правила', MIN: false, MAX: '15000.50' });
    expect(['ON', 'MIN', 'MAX', 'TEXT', 'NONE'].map((name) => settingNumber(settings, name))).toEqual([
      1,
      0,
      15000.5,
      undefined,
      undefined,
    ]);
  });

  it('asks for the groups of providers once for each customer', async () => {
    get.mockResolvedValue({ groups: { id: '7', name: 'Связь/Интернет', image: 'pictures/7.svg' } });
    const payments = TestBed.inject(PaymentsService);
    const image = 'https://bank.example/api/pictures/7.svg';
    expect(await payments.getAllGroups()).toEqual([{ id: '7', title: 'Связь/Интернет', image, type: 'group' }]);
    expect((await payments.getPaymentGroups())[0].name).toBe('Связь / Интернет');
    expect(get).toHaveBeenCalledOnce();
    TestBed.inject(CustomerSession).end();
    await payments.getAllGroups();
    expect(get).toHaveBeenCalledTimes(2);
  });

  it('makes no address for a provider without a picture', async () => {
    get.mockResolvedValue({ paymentServices: { id: '8', name: 'Свет' } });
    expect(await TestBed.inject(PaymentsService).searchPayments('свет')).toMatchObject([{ id: '8', image: '' }]);
  });

  it('searches within a group, with the text encoded', async () => {
    get.mockResolvedValue(null);
    expect(await TestBed.inject(PaymentsService).searchPayments(' свет&газ ', '7')).toEqual([]);
    const text = encodeURIComponent('свет&газ');
    expect(get).toHaveBeenCalledWith(`rest/personal/payment_services/search?group_id=7&text=${text}`);
  });

  it('sends the files of a document, and after a failure those alone that are missing', async () => {
    const names = ['паспорт.jpg', 'договор.pdf', 'счёт.pdf', 'чек.pdf'];
    const files = names.map((name) => ({ name, file: new File([name], name) }));
    const [passport, , bill, receipt] = files;
    const refusals = new Map<string, unknown>([
      [passport.name, new Error('no connection')],
      [bill.name, { errorText: 'Файл не принят' }],
      [receipt.name, { error: { errorText: 'Файл пуст' } }],
    ]);
    const sent: string[] = [];
    post.mockImplementation(async (_path: string, body: FormData) => {
      const { name } = body.get('file') as File;
      sent.push(`${name} of ${body.get('id') as string}`);
      const refusal = refusals.get(name);
      if (refusal instanceof Error) throw refusal;
      return refusal;
    });
    const documents = TestBed.inject(DocumentService);
    await expect(documents.saveAttachments('7', files)).rejects.toMatchObject({
      errorText: 'паспорт.jpg: Ошибка сервера\nсчёт.pdf: Файл не принят\nчек.pdf: Файл пуст',
    });
    refusals.clear();
    sent.length = 0;
    await documents.saveAttachments('7', files);
    await documents.saveAttachments('7', files);
    await documents.saveAttachments('8', [bill]);
    expect(sent).toEqual(['паспорт.jpg of 7', 'счёт.pdf of 7', 'чек.pdf of 7', 'счёт.pdf of 8']);
  });

  it.each([
    ['a sum above the limit', { accId: '1', docType: 'doc_service', amount: '1 500.50' }, { currentLimit: 1500 }, true],
    ['an answer without a limit', { accId: '1', docType: 'doc_service', amount: '1' }, {}, false],
    ['a document without limits', { accId: '1', docType: 'doc_pay_credit', amount: '1' }, null, undefined],
    ['no account yet', { docType: 'doc_service', amount: '1' }, null, undefined],
  ])('checks the limit of an account: %s', async (_, payment, answer, exceeded) => {
    post.mockResolvedValue(answer);
    const limits = TestBed.inject(AccountLimitsService);
    const checked = limits.checkAccLimits(payment);
    expect(limits.isLoading()).toBe(!!answer);
    expect((await checked)?.accLimitsError).toBe(exceeded);
    expect([limits.isLoading(), post.mock.calls.length]).toEqual([false, answer ? 1 : 0]);
  });

  it.each([
    ['its own words', { currentLimit: '100', limitErrText: 'Не больше 100 ₽ в день' }, 'Не больше 100 ₽ в день'],
    ['words that customers read', { currentLimit: '100', limitErrText: 'limit has been exceeded' }, 'Лимит превышен'],
    ['nothing of a sum within the limit', { currentLimit: '100.5' }, ''],
    ['nothing when the bank does not tell', new Error('no connection'), ''],
  ])('tells %s', async (_, answer, text) => {
    post.mockImplementation(async () => {
      if (answer instanceof Error) throw answer;
      return answer;
    });
    const limits = TestBed.inject(AccountLimitsService);
    vi.spyOn(limits, 'limitsIsEnabled').mockResolvedValue(true);
    expect(await limits.limitError({ accId: '1', docType: 'doc_invoice', amount: '100.50' })).toBe(text);
  });
});
