import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import type { ConfirmOptions } from '@app/core/confirm/confirm.types';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ProductsService } from '@app/accounts/products.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { DocumentService } from '../document.service';
import { PaymentDetailsComponent } from './payment-details.component';

const paid = { type: 'NOTIFY', result: 'success' };
const refused = { type: 'NOTIFY', result: 'error' };

describe('PaymentDetailsComponent', () => {
  const confirmDocument = vi.fn();
  const create = vi.fn();
  const bind = vi.fn();
  const saveAttachments = vi.fn();
  const showFailure = vi.fn();
  const showInfoAlert = vi.fn();
  const root = vi.fn();
  const back = vi.fn();
  const getDoc = vi.fn();
  const resetProductsCacheTimer = vi.fn();

  beforeEach(() => {
    vi.resetAllMocks();
    localStorage.clear();
    confirmDocument.mockResolvedValue(paid);
    create.mockResolvedValue({ id: '7', docType: 'doc_created' });
    bind.mockResolvedValue({ id: '3', docType: 'request_sbp_link_pay', docModule: 'tarnisfl' });
    TestBed.configureTestingModule({
      providers: [
        { provide: ConfirmService, useValue: { confirmDocument } },
        { provide: DocumentService, useValue: { saveAttachments, getDoc } },
        { provide: AlertsService, useValue: { showFailure, showInfoAlert, closed: async () => true } },
        { provide: LoaderControlService, useValue: { during: <T>(work: T) => work } },
        { provide: NavigationService, useValue: { root, back, locked: () => false, stay: () => () => undefined } },
        { provide: UserDataService, useValue: { userData: {}, getClientInfo: async () => ({ id: '1' }) } },
        { provide: ProductsService, useValue: { resetProductsCacheTimer } },
      ],
    });
  });

  function show(inputs: object) {
    const fixture = TestBed.createComponent(PaymentDetailsComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    const completed = vi.fn();
    fixture.componentInstance.paymentCompleted.subscribe(completed);
    fixture.detectChanges();
    const pay = async (): Promise<void> => {
      await fixture.componentInstance.createPayment();
      fixture.detectChanges();
    };
    const text = (): string => fixture.nativeElement.textContent.replace(/\s+/g, ' ').trim();
    return { completed, pay, text };
  }
  const confirmed = (): unknown[] => confirmDocument.mock.calls.map(([id, docType]) => [id, docType]);

  it('confirms a document that exists already, and logs an error when there is nothing to pay', async () => {
    const told = vi.spyOn(console, 'error').mockReturnValue();
    await show({ documentID: '9', docType: 'doc_service' }).pay();
    expect(told).not.toHaveBeenCalled();
    await show({}).pay();
    expect(told).toHaveBeenCalledOnce();
    expect(confirmed()).toEqual([['9', 'doc_service']]);
  });

  it.each([undefined, '', 'сто'])('pays no total that nobody can read: %j', async (value) => {
    const { pay, text } = show({ create, totalAmount: { name: 'Итого', value, currencyCode: '810' } });
    expect(text()).toContain('Итого—');
    await pay();
    expect([showInfoAlert.mock.calls.length, back.mock.calls.length, create.mock.calls.length]).toEqual([1, 1, 0]);
  });

  it('pays once: the button does nothing afterwards', async () => {
    const { completed, pay } = show({ create, docType: 'doc_pay_transfer_curr', params: { amount: '5' } });
    await pay();
    await pay();
    expect(confirmed()).toEqual([['7', 'doc_pay_transfer_curr']]);
    expect(completed.mock.calls).toEqual([[{ id: '7', template: { amount: '5' } }]]);
  });

  it('confirms nothing before all files are with the bank', async () => {
    const attachments = [{ name: 'договор.pdf', file: new Blob() }];
    saveAttachments.mockRejectedValueOnce({ errorText: 'Файл не принят' }).mockResolvedValue(undefined);
    const { completed, pay } = show({ create, attachments });
    await pay();
    expect(showFailure).toHaveBeenCalledWith({ errorText: 'Файл не принят' }, 'ОК');
    expect(confirmed()).toEqual([]);
    await pay();
    expect(saveAttachments.mock.calls).toEqual(Array(2).fill(['7', attachments]));
    expect([create.mock.calls.length, completed.mock.calls.length]).toEqual([1, 1]);
  });

  it('tells a refused creation apart from a lost confirmation', async () => {
    const refusal = { warningText: 'Проверьте получателя' };
    create.mockRejectedValueOnce(refusal);
    confirmDocument.mockRejectedValueOnce({});
    getDoc.mockResolvedValue({ status: 'decline', declineInfo: 'Недостаточно средств' });
    const { pay } = show({ create });
    await pay();
    await pay();
    expect(showFailure.mock.calls).toEqual([[refusal, 'ОК'], [{ errorText: 'Недостаточно средств' }]]);
    // A customer who leaves now sees his current balances at home.
    expect(resetProductsCacheTimer).toHaveBeenCalledOnce();
  });

  describe('by QR code', () => {
    const payment = { type: 'sbp-qr', create, params: { id: '1' }, confirmText: 'Оплатить' };

    it('shows why a code cannot be paid in place of the payment', async () => {
      create.mockRejectedValue({ errorCode: 3011, errorText: 'Код уже оплачен' });
      const { pay, text } = show({ ...payment, details: [{ name: 'Магазин', value: 'Книги' }] });
      await pay();
      expect(text()).toContain('Код уже оплачен');
      expect(text()).not.toContain('Магазин');
      await pay();
      expect([create.mock.calls.length, root.mock.lastCall]).toEqual([1, ['payments']]);
    });

    it.each([
      ['the connection was lost', new Error('no connection')],
      ['the account is short of money', { errorCode: '2001', errorText: 'Недостаточно средств' }],
    ])('does not report a code as unpayable when %s', async (_, failure) => {
      create.mockRejectedValueOnce(failure);
      const { completed, pay } = show(payment);
      await pay();
      expect(showFailure).toHaveBeenCalledWith(failure, 'ОК');
      await pay();
      expect(completed).toHaveBeenCalledOnce();
    });

    it('leads back to the form when the bank refuses only the binding', async () => {
      const refusal = { errorText: 'Магазин не принимает привязки' };
      bind.mockRejectedValueOnce(refusal);
      const { pay, text } = show({ ...payment, bind, sbpSubSettings: { checked: true } });
      await pay();
      expect(showFailure).toHaveBeenCalledWith(refusal, 'ОК');
      expect([create.mock.calls.length, back.mock.calls.length]).toEqual([0, 1]);
      expect(text()).not.toContain('Нельзя оплатить');
    });

    it('binds the account first, and goes on from there after a change of mind', async () => {
      const sbpSubSettings = { checked: true };
      confirmDocument.mockRejectedValueOnce('confirmCancel').mockResolvedValueOnce(refused);
      const { completed, pay, text } = show({ ...payment, bind, sbpSubSettings });
      await pay();
      await pay();
      expect([bind.mock.calls.length, create.mock.calls.length, text()]).toEqual([
        1,
        0,
        expect.stringContaining('Оплатить'),
      ]);
      await pay();
      expect(create).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: '3' }));
      expect(sbpSubSettings).toMatchObject({ docId: '3', docType: 'request_sbp_link_pay', docModule: 'tarnisfl' });
      expect(completed).toHaveBeenCalledOnce();
    });

    const lost = new Error('no connection');
    it.each([
      ['given up at once', [], 1],
      ['given up after a lost answer', [['asks', lost]], 0],
      ['given up after a lost request for a code', [[lost]], 1],
    ])('calls a payment not made only when that is sure: %s', async (_, before, told) => {
      vi.useFakeTimers();
      onTestFinished(() => void vi.useRealTimers());
      getDoc.mockResolvedValue({ status: 'new' });
      confirmDocument.mockResolvedValueOnce(paid);
      for (const steps of [...before, ['asks', 'confirmCancel']]) {
        confirmDocument.mockImplementationOnce(async (_id, _type, { notConfirmed }: ConfirmOptions) => {
          if (steps[0] === 'asks') notConfirmed?.();
          throw steps.at(-1);
        });
      }
      const { pay } = show({ ...payment, bind, payee: 'Книги' });
      for (let tap = 0; tap <= before.length; tap++) {
        const paying = pay();
        await vi.advanceTimersByTimeAsync(20_000);
        await paying;
      }
      expect(confirmDocument).toHaveBeenCalledTimes(2 + before.length);
      expect(showInfoAlert).toHaveBeenCalledTimes(told);
    });
  });
});
