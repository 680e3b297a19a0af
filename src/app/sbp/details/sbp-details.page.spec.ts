import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { confirmCancel } from '@app/core/api/silent-errors';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import type { ConfirmOptions } from '@app/core/confirm/confirm.types';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { DocumentService } from '@app/documents/document.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SbpService } from '../sbp.service';
import { SbpDetailsPage } from './sbp-details.page';

describe('the result of a fast payment', () => {
  const sbp = { createSbpSub: vi.fn(), cancelSbpSub: vi.fn() };
  const getDoc = vi.fn();
  const confirmDocument = vi.fn();
  let state: object;
  const offered = {
    id: '1',
    docType: 'doc_sbp_transferbyqrcode',
    qrDataResponse: { sbpQrcId: 'shop' },
    sbpSubSettings: { enabled: true, type: 'AFTER_PAY' },
  };

  beforeEach(() => {
    vi.resetAllMocks();
    state = offered;
    getDoc.mockResolvedValue({ status: 'end', accId: '2' });
    vi.useFakeTimers();
    sbp.cancelSbpSub.mockResolvedValue(undefined);
    const navigation = {
      state: () => state,
      current: () => 'sbp-details',
      locked: () => false,
      stay: () => () => undefined,
      root: vi.fn(),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: SbpService, useValue: sbp },
        { provide: ConfirmService, useValue: { confirmDocument } },
        { provide: DocumentService, useValue: { getDoc } },
        { provide: AlertsService, useValue: { showFailure: vi.fn(), showErrorAlert: vi.fn() } },
        { provide: LoaderControlService, useValue: { during: <T>(work: T) => work } },
        { provide: NavigationService, useValue: navigation },
      ],
    }).overrideComponent(SbpDetailsPage, { set: { template: '', imports: [] } });
  });
  afterEach(() => void vi.useRealTimers());

  it.each([
    ['a request for money', { id: '1', docType: 'doc_sbp_request_pull' }, []],
    [
      'a payment, and what became of the binding before it',
      {
        ...offered,
        sbpSubSettings: { enabled: true, type: 'BEFORE_PAY', docId: '3', docType: 'request_sbp_link_pay' },
      },
      ['Исполнен'],
    ],
  ])('tells as sent what can’t be read: %s', async (_, opened, rows) => {
    state = opened;
    getDoc.mockImplementation(async (_module, docType) => {
      if (docType !== 'request_sbp_link_pay') throw new Error('no connection');
      return { status: 'end', statusCaption: 'исполнен' };
    });
    const page = TestBed.createComponent(SbpDetailsPage).componentInstance;
    await vi.advanceTimersByTimeAsync(60_000);
    expect(page['sent']()).toBe(true);
    expect(page['items']().flatMap(({ value }) => value ?? [])).toEqual(rows);
  });

  it.each([
    ['a binding is told as not made when the bank refuses it', [{ errorText: 'Счёт закрыт' }], true],
    ['a binding is neither told as not made nor declined while its code is unanswered', [{}], false],
    ['a binding stays unknown when the prompt for a second code is cancelled', [{}, confirmCancel], false],
  ])('%s', async (_, failures, isFailed) => {
    const page = TestBed.createComponent(SbpDetailsPage).componentInstance;
    await vi.advanceTimersByTimeAsync(20_000);
    sbp.createSbpSub.mockResolvedValue({ id: '3', docType: 'request_sbp_link_pay' });
    getDoc.mockResolvedValue({ status: 'new' });
    for (const failure of failures) {
      confirmDocument.mockImplementation(async (_id, _type, { notConfirmed }: ConfirmOptions) => {
        notConfirmed?.();
        throw failure;
      });
      const binding = page['subButtonClick']();
      await vi.advanceTimersByTimeAsync(20_000);
      await binding;
    }
    expect(page['items']().at(-1)?.value === 'Привязка счета не оформлена').toBe(isFailed);
    expect(page['sbpSubManualCreate']()).toBe(!isFailed);
    await page['buttonClick']();
    expect(sbp.cancelSbpSub).not.toHaveBeenCalled();
  });
});
