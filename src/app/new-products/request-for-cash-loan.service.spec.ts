import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { AuthService } from '@app/core/auth/auth.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import type { RfclDocument } from '@app/accounts/cash-loan.types';
import { RequestForCashLoanService } from './request-for-cash-loan.service';

const loan: RfclDocument = {
  id: '5',
  docModule: 'kalvord',
  docType: 'request_for_cash_loan',
  creditAmount: '1234567.5',
  creditCurrIso: '643',
  creditPercent: '16.9',
  paysCount: '21',
  contractEndDate: '2027-03-05',
  pays: { payDate: '2026-04-20', amount: '14800.1' },
  accNumber: '40817',
  bic: '044525000',
};

describe('RequestForCashLoanService', () => {
  const get = vi.fn<(path: string) => Promise<unknown>>();
  const showAlert = vi.fn<AlertsService['showAlert']>();
  let service: RequestForCashLoanService;

  beforeEach(() => {
    get.mockReset();
    showAlert.mockReset();
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { get } },
        { provide: AlertsService, useValue: { showAlert } },
      ],
    });
    service = TestBed.inject(RequestForCashLoanService);
  });

  it('loads the whole document with its next payment; nothing more when none waits', async () => {
    get.mockResolvedValueOnce({}).mockResolvedValueOnce(loan).mockResolvedValueOnce({ request_for_cash_loan: loan });
    expect(await service.getRfclDocumentInfo()).toBeUndefined();
    expect(await service.getRfclDocumentInfo()).toMatchObject({ nextPayDate: '2026-04-20', nextAmountPay: '14800.1' });
    expect(get.mock.calls.map(([path]) => path)).toEqual([
      'rest/personal/kalvord/request_for_cash_loan',
      'rest/personal/kalvord/request_for_cash_loan',
      'rest/personal/document/byid?doc_module=kalvord&doc_type=request_for_cash_loan&doc_ids=5',
    ]);
  });

  it('reads the settings of the signing, and survives empty answers', async () => {
    get.mockResolvedValueOnce(null).mockResolvedValueOnce(null);
    expect(await service.getSettings()).toEqual({ document: { pays: [] }, setup: { agreeSettings: {} } });
    get.mockResolvedValueOnce(loan).mockResolvedValueOnce({
      docSettings: [
        { name: 'VIEW_URL_TO_GENERAL_CONDITIONS', value: '0' },
        { name: 'AGREE_RULES/ENABLED', value: '1' },
      ],
    });
    expect(await service.getSettings()).toMatchObject({
      document: { pays: [loan.pays] },
      setup: { VIEW_URL_TO_GENERAL_CONDITIONS: false, agreeSettings: { enabled: true } },
    });
  });

  it('is a slide among the products', () => {
    const { message, ...card } = service.getRfclShortProduct(loan);
    expect(card).toMatchObject({ id: '5', balance: '1234567.5', currencyCode: '₽', endDate: 'до 5 марта 2027' });
    expect(message()?.text).toBe('Ближайший платёж 20 апреля 2026: 14 800,10 ₽');
    expect(service.getRfclShortProduct({ ...loan, pays: undefined }).message()).toBeUndefined();
  });

  it.each([
    ['16.9', '16,90%'],
    [0, '0,00%'],
    [undefined, undefined],
  ])('tells the rate %s as %s', (creditPercent, shown) => {
    const { data } = service.getProductAbout({ ...loan, creditPercent });
    expect(data?.find(({ title }) => title === 'Процентная ставка по кредиту')?.value).toBe(shown);
    expect(data?.[0]).toEqual({ title: 'Срок погашения кредита', value: '21 месяц' });
  });

  it.each<[unknown, string | undefined]>([
    ['confirmCancel', undefined],
    [{ type: 'NOTIFY', result: 'leftAttempts' }, undefined],
    [{ type: 'NOTIFY', result: 'error' }, undefined],
    [{ errorCode: '24510', errorText: 'ORA-24510' }, 'Устаревшие условия договора'],
    [{ errorCode: 24510, errorText: 'Позже' }, 'Позже'],
    [undefined, 'Ошибка сервера'],
  ])('explains a failed signing: %j', async (error, text) => {
    await service.showOutdatedTermsError(error);
    expect(showAlert.mock.calls.map(([{ message }]) => message)).toEqual(text ? [text] : []);
  });

  it('invites to sign once in a session', () => {
    service.updateNotificationState(true);
    TestBed.inject(AuthService).setUserIsLoggedIn(true);
    expect(service.notificationIsOpened).toBe(true);
    TestBed.inject(AuthService).setUserIsLoggedIn(false);
    expect(service.notificationIsOpened).toBe(false);
  });
});
