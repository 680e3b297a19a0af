import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SelffreeAnotherComponent } from './selffree-another.component';

const client = { surname: 'Ким', firstname: 'Ан', inn: '7804' };
const account = '40817810300000771503';
const docSettings = [
  { name: 'AMOUNT_NUMBER/MIN_VALUE', value: '10' },
  { name: 'DESCRIPTION_BY_CONTO/DESCRIPTION', value: 'Себе' },
];
const navigation = { forward: vi.fn(async () => true), back: vi.fn(async () => true) };
const alerts = { showFailure: vi.fn(), closed: vi.fn(), noPaymentAccs: vi.fn() };
const api = { post: vi.fn() };
const users = {
  getClientInfoFromStorageOrCache: vi.fn(),
  getClientInfo: vi.fn(async () => client),
  addAdditionalBikInfo: vi.fn(),
};

let fixture: ComponentFixture<SelffreeAnotherComponent>;
let accIdProducts: object;

beforeEach(() => {
  vi.clearAllMocks();
  users.getClientInfoFromStorageOrCache.mockResolvedValue({ ...client, patronymic: 'Ли' });
  accIdProducts = { cards: [{ id: '1' }, { id: '2' }] };
  api.post.mockImplementation(async (address: string) =>
    address.endsWith('mode=commission') ? { amount: '30' } : { accIdProducts, docSettings },
  );
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: api },
      { provide: NavigationService, useValue: navigation },
      { provide: AlertsService, useValue: alerts },
      { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
    ],
  }).overrideComponent(SelffreeAnotherComponent, { set: { template: '', imports: [] } });
  Object.assign(TestBed.inject(UserDataService), users);
});

async function open(inputs: object = {}): Promise<SelffreeAnotherComponent> {
  fixture = TestBed.createComponent(SelffreeAnotherComponent);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  await new Promise((resolve) => setTimeout(resolve));
  return fixture.componentInstance;
}

const himself = { corrType: 'FL', corrDirection: 1, corrFirstname: 'Ким', corrSecondname: 'Ан', corrInn: '7804' };
const entered = { corrBankBik: '040000715', corrAccNumber: account, amount: '100' };

describe('a transfer to an own account in another bank', () => {
  it.each([
    ['as the phone knows him', { ...client, patronymic: 'Ли' }, { corrLastname: 'Ли' }],
    ['as the bank knows him, when the phone has no record', {}, {}],
  ])('goes to the customer %s', async (_, kept, more) => {
    users.getClientInfoFromStorageOrCache.mockResolvedValue(kept);
    const screen = await open();
    screen.formGroup.patchValue(entered);
    await screen.onSubmit();
    const [, state] = navigation.forward.mock.lastCall as unknown as [string, ConfirmPaymentState];
    expect(state.params).toEqual({ ...himself, ...entered, ...more, accId: '1', description: 'Себе' });
    expect(state.details?.[0]?.name).toBe('Счет списания');
    expect(state.details?.at(-2)?.name).toBe('Сумма перевода от 10,00\u00a0₽');
    expect(state.totalAmount?.value).toBe(130);
  });

  it('changes a favourite, whose account is gone, without a fee', async () => {
    const template = { ...himself, ...entered, accId: '9', description: 'На отпуск' };
    const screen = await open({ template: { ...template, agreeRules: true }, templateId: 't1' });
    screen.formGroup.patchValue({ amount: '200' });
    await screen.onSubmit();
    expect(api.post.mock.lastCall?.[1]).toEqual({
      ...template,
      corrLastname: 'Ли',
      accId: '1',
      amount: '200',
      id: 't1',
    });
    expect(navigation.back).toHaveBeenCalledOnce();
  });

  it('asks for the fee under the loader', async () => {
    const screen = await open();
    screen.formGroup.patchValue(entered);
    const during = vi.spyOn(TestBed.inject(LoaderControlService), 'during');
    await screen.onSubmit();
    expect(during).toHaveBeenCalledOnce();
  });

  it('does not go on with a sum of 0', async () => {
    const screen = await open();
    screen.formGroup.patchValue({ ...entered, amount: '0.00' });
    await screen.onSubmit();
    expect(navigation.forward).not.toHaveBeenCalled();
  });

  it('says so when there is no account to pay from', async () => {
    accIdProducts = {};
    await open();
    expect(alerts.noPaymentAccs).toHaveBeenCalledOnce();
  });
});
