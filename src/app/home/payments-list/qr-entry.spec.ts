import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PaymentsService } from '@app/documents/payments.service';
import { SbpService } from '@app/sbp/sbp.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { settings, type CatalogueSwitches } from './payments-catalogue';
import { QrEntry } from './qr-entry';

@Component({ template: '' })
class Host {
  readonly entry = new QrEntry();
}

const on = Object.fromEntries(settings.map((key) => [key, true])) as CatalogueSwitches;
const look = vi.fn();
const forward = vi.fn(async (..._: unknown[]) => true);
const alerts = { showAlert: vi.fn(), showFailure: vi.fn() };
const initData = {};
const sbp = { getSbpSubSettings: vi.fn(async () => initData) };

let entry: QrEntry;
beforeEach(() => {
  vi.clearAllMocks();
  TestBed.configureTestingModule({
    providers: [
      { provide: PaymentsService, useValue: { getDataFromQRCode: look } },
      { provide: NavigationService, useValue: { forward } },
      { provide: AlertsService, useValue: alerts },
      { provide: SbpService, useValue: sbp },
      { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
    ],
  });
  entry = TestBed.createComponent(Host).componentInstance.entry;
});

const pay = 'https://qr.sbp.example/KOFE';
const bind = 'https://sub.sbp.example/KINO';

describe('a code or a link in the catalogue', () => {
  it.each([
    ['no payments by code', pay, { ...on, 'SBP/TRANSFER_BY_QRCODE': false }, 'Нельзя оплатить'],
    ['no bindings', bind, { ...on, 'SBP/LINK_PAY': false }, 'Нельзя осуществить привязку'],
  ])('is refused without asking when the bank offers %s', async (_, text, switches, told) => {
    await entry.getDataFromQRCode(text, switches);
    expect(look).not.toHaveBeenCalled();
    expect(alerts.showAlert.mock.lastCall![0].subHeader).toContain(told);
  });

  it.each([
    [pay, '3102', 'Внимание', 'проверьте историю операций'],
    [bind, '3121', 'Внимание', 'Нельзя осуществить привязку'],
    ['QR', '3100', 'Внимание', 'временно недоступна'],
    ['QR', '3102', 'Внимание', 'недостаточно данных'],
    ['QR', '3121', 'Операция неуспешна!', 'проверьте историю операций'],
  ])('tells why %s failed with %s', async (text, errorCode, header, told) => {
    look.mockRejectedValue({ errorCode });
    await entry.getDataFromQRCode(text, on);
    expect(alerts.showAlert.mock.lastCall![0]).toMatchObject({ header, subHeader: expect.stringContaining(told) });
  });

  it.each([pay, bind])('does not call %s refused when no answer came', async (text) => {
    look.mockRejectedValue({});
    await entry.getDataFromQRCode(text, on);
    expect(alerts.showAlert).not.toHaveBeenCalled();
    expect(alerts.showFailure).toHaveBeenCalledOnce();
  });

  it.each([
    [
      'a code that isn’t active yet',
      pay,
      { status: 'UPDATE', message: 'Позже' },
      'sbp-qr-payment',
      'updateState.message',
    ],
    ['a payment', pay, { docType: 'doc_sbp_transferbyqrcode' }, 'sbp-qr-payment', 'template'],
    ['requisites', 'ST00012|Name=…', { docType: 'doc_pay_transfer_rur' }, 'rur', 'isQrTemplate'],
  ])('opens %s', async (_, text, found, page, key) => {
    look.mockResolvedValue(found);
    await entry.getDataFromQRCode(text, on);
    expect(forward.mock.lastCall![0]).toBe(page);
    expect(forward.mock.lastCall![1]).toHaveProperty(key);
  });

  it.each([
    ['what it stands for', () => Promise.resolve({ docType: 'doc_sbp_transferbyqrcode' })],
    ['why it failed', () => Promise.reject({ errorCode: '3102' })],
  ])('doesn’t show %s when another one is wanted by then', async (_, answer) => {
    look.mockImplementation(answer);
    await entry.getDataFromQRCode(pay, on, () => false);
    expect(forward).not.toHaveBeenCalled();
    expect(alerts.showAlert).not.toHaveBeenCalled();
  });

  it('opens the binding that exists already, and nothing when there is none', async () => {
    const found = { isMatchedSbpLegalEntity: 'true', status: 'UPDATE', accId: '1001', sbpRedirectUrl: ' ' };
    const binding = { subscriptionToken: 'T', sbpBrandName: 'Кино', maxAmount: '3000.00' };
    look.mockResolvedValue({ ...found, sbpTspAccInfo: binding });
    await entry.getDataFromQRCode(bind, on);
    expect(forward).toHaveBeenCalledExactlyOnceWith('sbp-sub-existed', {
      item: { ...binding, accId: '1001', sbpRedirectUrl: undefined },
      data: { accId: '1001', maxAmount: '3000.00' },
      initData,
      subscriptionToken: 'T',
    });
    look.mockResolvedValue(found);
    await entry.getDataFromQRCode(bind, on);
    expect(forward).toHaveBeenCalledOnce();
    expect(alerts.showFailure).toHaveBeenCalledOnce();
  });
});
