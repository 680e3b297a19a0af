import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { DocumentService } from '@app/documents/document.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SbpService } from '../sbp.service';
import { SbpAgreementCheckboxComponent } from './sbp-agreement-checkbox.component';

describe('SbpAgreementCheckboxComponent', () => {
  const sbp = {
    getAgreement: vi.fn(),
    getAgreementSetup: vi.fn(),
    setAgreement: vi.fn(),
    agreementSet$: { next: vi.fn() },
  };
  const isEnabledSetting = vi.fn();
  const confirmDocument = vi.fn();
  const getDoc = vi.fn();
  const alerts = { showInfoAlert: vi.fn(), showErrorAlert: vi.fn(), showFailure: vi.fn() };
  const root = vi.fn();
  let seen: unknown[];
  let fixture: ComponentFixture<SbpAgreementCheckboxComponent>;

  const box = (): HTMLInputElement | null => fixture.nativeElement.querySelector('input');

  /** Runs the fake timers until everything is done. */
  async function settle(): Promise<void> {
    await vi.runAllTimersAsync();
    fixture.detectChanges();
  }

  async function open(): Promise<void> {
    fixture = TestBed.createComponent(SbpAgreementCheckboxComponent);
    fixture.componentInstance.submitEnabled.subscribe((can) => seen.push(can));
    fixture.componentInstance.loaded.subscribe(() => seen.push('loaded'));
    await settle();
  }

  async function tap(): Promise<void> {
    seen = [];
    box()!.click();
    await settle();
  }

  beforeEach(() => {
    vi.resetAllMocks();
    vi.useFakeTimers();
    seen = [];
    isEnabledSetting.mockResolvedValue(true);
    sbp.getAgreement.mockResolvedValue({ isActive: false });
    sbp.getAgreementSetup.mockResolvedValue({ agreeRulesUrl: 'https://bank.example/sbp' });
    sbp.setAgreement.mockResolvedValue({ id: '7', docType: 'request_sbp_connect_agree' });
    confirmDocument.mockResolvedValue({ type: 'NOTIFY', result: 'success' });
    getDoc.mockResolvedValue({ status: 'end' });
    TestBed.configureTestingModule({
      providers: [
        { provide: SbpService, useValue: sbp },
        { provide: ServerSettingsService, useValue: { isEnabledSetting } },
        { provide: ConfirmService, useValue: { confirmDocument } },
        { provide: DocumentService, useValue: { getDoc } },
        { provide: AlertsService, useValue: alerts },
        { provide: LoaderControlService, useValue: { during: <T>(work: T) => work } },
        {
          provide: NavigationService,
          useValue: { root, current: () => 'confirm', locked: () => false, stay: () => () => undefined },
        },
      ],
    });
  });
  afterEach(() => void vi.useRealTimers());

  it.each([
    ['the customer has joined', true, true],
    ['the bank doesn’t ask for it', false, false],
  ])('takes no room when %s', async (_, isAsked, isActive) => {
    isEnabledSetting.mockResolvedValue(isAsked);
    sbp.getAgreement.mockResolvedValue({ isActive });
    await open();
    expect([box(), seen]).toEqual([null, [true, 'loaded']]);
  });

  it('tells when the check fails, and allows no payment until a further check succeeds', async () => {
    sbp.getAgreementSetup.mockRejectedValue({ errorText: 'Сервис недоступен' });
    await open();
    expect(alerts.showFailure).toHaveBeenCalledOnce();
    expect([box(), seen]).toEqual([null, ['loaded']]);

    sbp.getAgreementSetup.mockResolvedValue({});
    sbp.getAgreement.mockResolvedValue({ isActive: true });
    fixture.nativeElement.querySelector('button').click();
    await settle();
    expect([fixture.nativeElement.textContent, seen]).toEqual(['', ['loaded', true]]);
  });

  it('lets a customer pay once he has joined, and no longer when he takes it back', async () => {
    await open();
    expect([box()!.checked, seen]).toEqual([false, [false, 'loaded']]);
    getDoc.mockResolvedValueOnce({ status: 'send_sbp' });
    await tap();
    expect([box()!.checked, seen, sbp.setAgreement.mock.lastCall]).toEqual([true, [true], [true]]);
    expect(sbp.agreementSet$.next).toHaveBeenCalledWith(true);
    await tap();
    expect([box()!.checked, seen, sbp.setAgreement.mock.lastCall]).toEqual([false, [false], [false]]);
  });

  it.each([
    ['the bank refuses the code for good', () => confirmDocument.mockResolvedValue({ result: 'error' }), 1],
    ['the customer closes the prompt', () => confirmDocument.mockRejectedValue('confirmCancel'), 0],
    ['no document comes', () => sbp.setAgreement.mockResolvedValue({}), 0],
  ])('is empty again when %s', async (_, fail, reads) => {
    fail();
    getDoc.mockResolvedValue({ status: 'new' });
    await open();
    await tap();
    expect([box()!.checked, seen]).toEqual([false, []]);
    expect(getDoc).toHaveBeenCalledTimes(reads);
  });

  it.each([
    ['refused', { status: 'decline', declineInfo: 'Нет договора' }, 'Нет договора', false],
    ['refused without a reason', { status: 'decline' }, 'Заявление на согласие с СБП отказано!', false],
    ['on its way', { status: 'send_sbp' }, expect.stringContaining('в обработке'), true],
  ])('tells that the application is %s', async (_, document, text, isTicked) => {
    getDoc.mockResolvedValue(document);
    await open();
    await tap();
    expect([box()!.checked, seen, alerts.showInfoAlert.mock.lastCall![0]]).toEqual([isTicked, [], text]);
  });

  it('claims nothing when the state of the application can’t be read, and then only asks for that', async () => {
    const failure = { errorText: 'Документ не найден' };
    getDoc.mockRejectedValue(failure);
    await open();
    await tap();
    expect([box()!.checked, seen, alerts.showFailure.mock.lastCall]).toEqual([false, [], [failure]]);
    getDoc.mockResolvedValue({ status: 'end' });
    await tap();
    expect([box()!.checked, seen, sbp.setAgreement.mock.calls.length]).toEqual([true, [true], 1]);
  });
});
