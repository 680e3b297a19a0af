import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { StoreFailure, UnansweredOrders } from '@app/documents/shared/unanswered-orders';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import type { ServicePaymentResponse } from '../service-payment.types';
import { ServicePaymentComponent } from './service-payment.component';
import { PaymentsTerminalPage, type PaymentsTerminalConfig } from './terminal.page';

const pay = 'rest/personal/payment_services/process_pay';
const api = { get: vi.fn(), post: vi.fn(), API_URL: '/api' };
const alerts = { showFailure: vi.fn(), closed: vi.fn(async () => true), showInfoAlert: vi.fn() };
const navigation = { forward: vi.fn(async () => true), back: vi.fn(async () => true), state: vi.fn() };

beforeEach(() => {
  vi.clearAllMocks();
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: api },
      { provide: NavigationService, useValue: navigation },
      { provide: AlertsService, useValue: alerts },
      { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
    ],
  })
    .overrideComponent(ServicePaymentComponent, { set: { template: '', imports: [] } })
    .overrideComponent(PaymentsTerminalPage, {
      set: {
        template: `
          <button (click)="items.reload()"></button>
          {{ items.status() }} {{ items.hasValue() ? items.value().length : '' }}
        `,
        imports: [],
      },
    });
});

const settle = () => new Promise((resolve) => setTimeout(resolve));

describe('the form of a provider', () => {
  const accounts = { accIdProducts: { cards: { id: '1' } } };

  async function open(inputs: object, answer: object, form: object = accounts): Promise<ServicePaymentComponent> {
    api.post.mockImplementation(async (address: string) => (address === pay ? form : answer));
    const fixture = TestBed.createComponent(ServicePaymentComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.detectChanges();
    await settle();
    return fixture.componentInstance;
  }

  it.each([
    [{ result: 'FAILURE', messages: { message: 'Закрыто' } }, accounts, 'Закрыто'],
    [{ result: 'LATER' }, accounts, 'Ошибка сервера'],
    [{ result: 'SUCCESS' }, {}, 'Нет подходящих счетов для выполнения операции'],
  ])('that begins with %j says why there is none, and goes back', async (answer, form, text) => {
    await open({ serviceId: '7' }, answer, form);
    const [message, , onClose] = alerts.showInfoAlert.mock.lastCall!;
    expect(message).toBe(text);
    onClose();
    expect(navigation.back).toHaveBeenCalledOnce();
  });

  it.each([
    [{ serviceId: '7' }, `${pay}?target_id=7`],
    [{ serviceId: '7', favouriteId: 't1' }, `${pay}?target_id=t1&is_template=true`],
  ])('asks for %j', async (inputs, address) => {
    await open(inputs, { result: 'SUCCESS' });
    expect(api.post).toHaveBeenLastCalledWith(address, {});
  });

  const confirmation = { result: 'CONFIRMATION', document: { entry: { key: 'ID', value: 'd1' } } };
  const showSuccess = () => (navigation.forward.mock.lastCall as unknown as [string, ConfirmPaymentState])[1].onPaid!();

  it.each([
    ['changes a document that is new', 'new', false, true],
    ['changes a draft', 'draft', false, true],
    ['changes a document that waits for its confirmation', 'wait_confirm', false, true],
    ['begins anew after a payment', 'end', false, false],
    ['begins anew after a success, though the document cannot be read', undefined, true, false],
  ])('%s', async (_, status, wasSuccess, changes) => {
    const screen = await open({ serviceId: '7' }, { result: 'SUCCESS' });
    const further = { action: 'pay', label: 'Дальше' };
    api.post.mockResolvedValueOnce(confirmation);
    await screen.serviceAction(further);
    expect(navigation.forward).toHaveBeenCalledOnce();
    if (wasSuccess) showSuccess();
    api.get.mockImplementation(async () => (status ? { paymentServiceDocument: { status } } : Promise.reject({})));
    await screen.refresh();
    if (changes) await screen.serviceAction(further);
    const next = changes ? [`${pay}?target_id=7&action=pay`, { ID: 'd1' }] : [`${pay}?target_id=7`, {}];
    expect(api.post).toHaveBeenLastCalledWith(...next);
  });

  it('that is ready at once opens the confirmation: again to repeat it, never on the way back', async () => {
    const screen = await open({ serviceId: '7' }, confirmation);
    showSuccess();
    await screen.refresh();
    expect([navigation.forward.mock.calls.length, navigation.back.mock.calls.length]).toEqual([2, 0]);
    await screen.refresh();
    expect([navigation.forward.mock.calls.length, navigation.back.mock.calls.length]).toEqual([2, 1]);
  });

  it.each([
    [{ AMOUNT_ALL: '556.30' }, 556.3],
    [{ AMOUNT: '550', COMISSION_AMOUNT: '5,5' }, 555.5],
    [{ AMOUNT: '550' }, NaN],
  ])('tells the account and the total at the confirmation: %o', async (values, total) => {
    const entry = Object.entries({ ID: 'd1', ACC_ID: '1', ...values }).map(([key, value]) => ({ key, value }));
    const card = { id: '1', alias: 'Зарплатная', cardNumber: '2200120000004471' };
    const form = { accIdProducts: { cards: card } };
    await open({ serviceId: '7' }, { result: 'CONFIRMATION', document: { entry } }, form);
    const [, state] = navigation.forward.mock.lastCall as unknown as [string, ConfirmPaymentState];
    expect([state.details, state.totalAmount?.value]).toEqual([
      [{ name: 'Счет списания', value: 'Зарплатная *4471' }],
      total,
    ]);
  });

  it.each([
    ['', false],
    ['0', false],
    ['550', true],
  ])('saves a favourite with the sum "%s": %s, and never pays it', async (value, isSaved) => {
    const answer = { ...confirmation, fields: { name: 'AMOUNT' }, document: { entry: { key: 'AMOUNT', value } } };
    const screen = await open({ serviceId: '7', favouriteId: 't1', templateId: 't1' }, answer);
    await screen.serviceAction(screen['step']()!.controls[0]);
    expect(api.post.mock.lastCall?.[0].endsWith('update_template')).toBe(isSaved);
    expect(navigation.forward).not.toHaveBeenCalled();
  });

  it.each([
    ['is empty in the first form of a favourite that is to be paid', undefined, [null, '4600']],
    ['stays in one that is being changed', 't1', ['4512', '4600']],
  ])('has a meter whose old reading %s', async (_, templateId, readings) => {
    const kept = [
      { key: 'DOC_DATE', value: '29.12.2026' },
      { key: 'AMOUNT', value: '500' },
    ];
    const step = (value: string): ServicePaymentResponse => ({
      result: 'SUCCESS',
      fields: [
        { name: 'METER', caption: 'Показания счётчика' },
        { name: 'DOC_DATE', caption: 'Дата' },
        { name: 'AMOUNT', caption: 'Сумма за период' },
      ],
      document: { entry: [{ key: 'METER', value }, ...kept] },
    });
    const screen = await open({ serviceId: '7', favouriteId: 't1', templateId }, step('4512'));
    const shown = (): unknown => screen['step']()!.form.value['METER'];
    const first = shown();
    expect(screen['step']()!.form.value).toMatchObject({ DOC_DATE: '29.12.2026', AMOUNT: '500' });
    screen.renderServiceForm(step('4600'), []);
    expect([first, shown()]).toEqual(readings);
  });

  it('keeps what the provider tells in a later step of a favourite', async () => {
    const screen = await open({ serviceId: '7', favouriteId: 't1' }, { result: 'SUCCESS' });
    const entry = { key: 'MONTH', value: '12' };
    screen.renderServiceForm({ fields: { name: 'MONTH', caption: 'Оплачиваемый месяц' }, document: { entry } }, []);
    expect(screen['step']()!.form.value).toEqual({ MONTH: '12' });
  });

  it.each([
    ['the code of its document is unanswered', async () => true],
    ['nobody can tell, because the phone cannot read its list', () => Promise.reject(new StoreFailure(''))],
  ])('begins anew while %s', async (_, isSpent) => {
    const screen = await open({ serviceId: '7' }, { result: 'SUCCESS' });
    api.post.mockResolvedValueOnce(confirmation);
    await screen.serviceAction({ action: 'pay', label: 'Дальше' });
    vi.spyOn(TestBed.inject(UnansweredOrders), 'isSpent').mockImplementation(isSpent);
    api.get.mockResolvedValue({ paymentServiceDocument: { status: 'new' } });
    await screen.refresh();
    expect(api.post.mock.lastCall).toEqual([`${pay}?target_id=7`, {}]);
    const asked = api.post.mock.calls.length;
    await screen.serviceAction({ action: 'pay', label: 'Дальше' });
    expect(api.post).toHaveBeenCalledTimes(asked + 1);
  });

  it('asks for nothing without a provider', async () => {
    await open({}, {});
    expect(api.post).not.toHaveBeenCalled();
    expect(navigation.back).toHaveBeenCalledOnce();
  });
});

describe('a level of the catalogue', () => {
  async function open(config: PaymentsTerminalConfig) {
    navigation.state.mockReturnValue(config);
    const fixture = TestBed.createComponent(PaymentsTerminalPage);
    const element = fixture.nativeElement as HTMLElement;
    const shown = async (): Promise<string> => {
      fixture.detectChanges();
      await settle();
      fixture.detectChanges();
      return element.textContent.trim();
    };
    await shown();
    return { page: fixture.componentInstance, shown, again: () => element.querySelector('button')!.click() };
  }

  it('that cannot be loaded can be asked for again', async () => {
    api.get.mockRejectedValueOnce({});
    const { shown, again } = await open({ group: '7', name: 'Дом' });
    expect(await shown()).toBe('error');
    api.get.mockResolvedValueOnce({ paymentServices: { id: '1', name: 'Газ' } });
    again();
    expect(await shown()).toBe('resolved 1');
  });

  it('opens a search as a page of its own, whatever is searched, and the next one in its place', async () => {
    api.get.mockResolvedValue({});
    const { page } = await open({ group: '7', name: 'Дом' });
    page.search(' ');
    expect(navigation.forward).not.toHaveBeenCalled();
    page.search('Дом (1/2)');
    const [address, config] = navigation.forward.mock.lastCall as unknown as [string, PaymentsTerminalConfig];
    expect(decodeURIComponent(address)).toBe('terminal/Дом (1/2)');
    expect(address).not.toMatch(/[()]|\/.*\//);

    navigation.forward.mockClear();
    const late = Promise.withResolvers();
    api.get.mockReturnValueOnce(late.promise);
    const { page: found, shown } = await open(config);
    found.search('Газ');
    late.resolve({ paymentServices: { id: '1', name: 'Дом' } });
    expect(await shown()).toBe('resolved 0');
    expect(navigation.forward).not.toHaveBeenCalled();
    expect(api.get.mock.lastCall?.[0]).toContain('group_id=7');
  });
});
