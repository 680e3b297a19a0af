import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { CustomerSession } from '@app/core/customer/customer-session';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { alerts, type BankAnswers, navigation, setUpPaymentForm } from '../../../testing/payment-form';
import { MobilePaymentService } from '../mobile-payment.service';
import { MobilePaymentComponent } from './mobile-payment.component';

const path = 'rest/personal/payment_services';
const operator = { id: 's1', providerId: 'p1', name: 'Эхо' };
let inView: boolean;

let answers: BankAnswers;
let fixture: ComponentFixture<MobilePaymentComponent>;
let screen: MobilePaymentComponent;

beforeEach(() => {
  answers = {
    [`${path}/search/by_phone`]: () => operator,
    [`${path}/calculate_commission`]: () => ({ commissionAmount: '10' }),
    [`${path}/process_pay`]: () => ({ accIdProducts: { cards: [{ id: '1' }, { id: '2' }] } }),
  };
  setUpPaymentForm(MobilePaymentComponent, answers);
  inView = true;
  navigation.watchView.mockReturnValue(() => inView);
});

const settle = () => new Promise((resolve) => setTimeout(resolve));

async function open(): Promise<void> {
  fixture = TestBed.createComponent(MobilePaymentComponent);
  screen = fixture.componentInstance;
  fixture.componentRef.setInput('operatorData', { name: 'Мобильная связь' });
  fixture.detectChanges();
  await settle();
}

async function enter(values: { phone?: string; amount?: string }): Promise<void> {
  screen.mobileForm.patchValue(values);
  await settle();
}

/** What the confirmation is opened with. */
async function submit(): Promise<ConfirmPaymentState | undefined> {
  navigation.forward.mockClear();
  await screen.onSubmit();
  return (navigation.forward.mock.lastCall as unknown[] | undefined)?.[1] as ConfirmPaymentState | undefined;
}

describe('a top-up', () => {
  it('goes to the operator of the number in the form, and waits until the operator is known', async () => {
    await open();
    await enter({ phone: '+7(905)555-0318', amount: '300' });
    const params = { phone: '9055550318', amount: '300', accId: '1', providerId: 'p1', serviceId: 's1' };
    expect((await submit())?.params).toEqual(params);

    const late = Promise.withResolvers();
    answers[`${path}/search/by_phone`] = () => late.promise;
    await enter({ phone: '+7(905)555-0319' });
    expect(await submit()).toBeUndefined();
    late.resolve({});
    await settle();
    expect(await submit()).toBeUndefined();

    answers[`${path}/search/by_phone`] = () => ({ ...operator, id: 's2' });
    await enter({ phone: '+7(905)555-0310' });
    const state = await submit();
    expect(state?.params).toMatchObject({ phone: '9055550310', serviceId: 's2' });
    expect(state?.totalAmount?.value).toBe('310.00');
  });

  it.each([
    ['a refusal as a wrong number', { errorCode: 1 }, true],
    ['a lost connection as a failure, and asks again at the next tap', {}, false],
  ])('tells %s', async (_, failure, isWrong) => {
    answers[`${path}/search/by_phone`] = () => Promise.reject(failure);
    await open();
    await enter({ phone: '+7(905)555-0318', amount: '300' });
    expect([!!screen['fields'][0].error(), screen.mobileForm.controls.phone.invalid]).toEqual([isWrong, isWrong]);
    expect(alerts.showFailure).toHaveBeenCalledTimes(isWrong ? 0 : 1);
    answers[`${path}/search/by_phone`] = () => operator;
    expect(!(await submit())).toBe(isWrong);
  });

  it('does not go on with a sum of 0', async () => {
    await open();
    await enter({ phone: '+7(905)555-0318', amount: '0' });
    expect(await submit()).toBeUndefined();
  });

  it('leaves for the payments when its accounts cannot be loaded', async () => {
    answers[`${path}/process_pay`] = () => Promise.reject({});
    alerts.closed.mockResolvedValueOnce(true);
    await open();
    expect(navigation.root).toHaveBeenCalledWith('payments', undefined, { returns: true });
  });

  it('asks for the fee under the loader, and again whenever the sum changes', async () => {
    await open();
    await enter({ phone: '+7(905)555-0318', amount: '300' });
    const during = vi.spyOn(TestBed.inject(LoaderControlService), 'during');
    await submit();
    expect(during).toHaveBeenCalledOnce();
    answers[`${path}/calculate_commission`] = () => Promise.reject({ errorText: 'Нет связи' });
    await enter({ amount: '400' });
    expect(await submit()).toBeUndefined();
    expect(alerts.showFailure).toHaveBeenLastCalledWith({ errorText: 'Нет связи' }, 'Ок');
  });

  it('keeps what was entered for the page that follows, and never for the next customer', async () => {
    await open();
    await enter({ phone: '+7(905)555-0318', amount: '300' });
    inView = false;
    await enter({ amount: '1' });
    await open();
    expect(screen.mobileForm.value).toMatchObject({ phone: '+7(905)555-0318', amount: '300' });

    const service = TestBed.inject(MobilePaymentService);
    service.group = { name: 'Мобильная связь', link: '1' };
    TestBed.inject(CustomerSession).end();
    expect([service.group, service.mobileData$.value]).toEqual([undefined, undefined]);
  });
});
