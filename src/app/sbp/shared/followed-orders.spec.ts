import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { DocumentService } from '@app/documents/document.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SbpPayAccSetupPage } from '../settings/sbp-pay-acc-setup.page';
import { followedOrders } from './followed-orders';
import { SbpUtilsService } from './sbp-utils.service';

@Component({ template: '' })
class Host {
  readonly binding = followedOrders();
}

describe('a binding whose state can’t be read', () => {
  const create = vi.fn();
  const confirmDocument = vi.fn();
  const getDoc = vi.fn();
  const showFailure = vi.fn();
  const notFound = { errorText: 'Документ не найден' };
  const utils = { goHome: vi.fn(), navToAnotherApp: vi.fn() };

  /** Runs the fake timers until the work is done. */
  const settled = <T>(work: Promise<T>): Promise<T> => vi.advanceTimersByTimeAsync(20_000).then(() => work);

  beforeEach(() => {
    vi.resetAllMocks();
    vi.useFakeTimers();
    create.mockResolvedValue({ id: '7', docType: 'request_sbp_link_pay' });
    confirmDocument.mockResolvedValue({ type: 'NOTIFY', result: 'success' });
    getDoc.mockRejectedValue(notFound);
    const navigation = {
      state: () => ({ tokenIntentId: 'T' }),
      current: () => 'bind',
      locked: () => false,
      stay: () => () => undefined,
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { post: create } },
        { provide: ConfirmService, useValue: { confirmDocument } },
        { provide: DocumentService, useValue: { getDoc } },
        { provide: AlertsService, useValue: { showFailure } },
        { provide: LoaderControlService, useValue: { during: <T>(work: T) => work } },
        { provide: NavigationService, useValue: navigation },
        { provide: SbpUtilsService, useValue: utils },
      ],
    }).overrideComponent(SbpPayAccSetupPage, { set: { template: '', imports: [] } });
  });
  afterEach(() => void vi.useRealTimers());

  it.each([
    ['the same request only asks for its state', 'shop', 1],
    ['another request is sent', 'other shop', 2],
  ])('is told as an error, and %s', async (_, request, sent) => {
    const { binding } = TestBed.createComponent(Host).componentInstance;
    const first = await settled(binding.run({ request: 'shop', create }));
    expect([first?.document, binding.mayBeDone()]).toEqual([undefined, true]);

    getDoc.mockResolvedValue({ status: 'end' });
    const second = await settled(binding.run({ request, create }));
    expect([second?.outcome, binding.mayBeDone(), create.mock.calls.length]).toEqual(['success', false, sent]);
    expect(showFailure).toHaveBeenCalledExactlyOnceWith(notFound);
  });

  it.each([
    ['its code got no answer', {}, true],
    ['the bank refused it', { errorText: 'Счёт закрыт' }, false],
  ])('knows whether it may have been made when %s', async (_, failure, expected) => {
    const { binding } = TestBed.createComponent(Host).componentInstance;
    const tell = vi.fn();
    confirmDocument.mockRejectedValue(failure);
    await settled(binding.run({ request: 'shop', create, tell }));
    expect([binding.mayBeDone(), tell.mock.calls.length]).toEqual([expected, 1]);
  });

  it('gives SBPay no outcome, also on the way back', async () => {
    const page = TestBed.createComponent(SbpPayAccSetupPage).componentInstance;
    await settled((page as unknown as { submit(): Promise<void> }).submit());
    expect([showFailure.mock.calls.length, utils.goHome.mock.calls.length]).toEqual([1, 0]);
    await page.back();
    expect(utils.goHome).toHaveBeenCalledOnce();
    expect(utils.navToAnotherApp).not.toHaveBeenCalled();
  });
});
