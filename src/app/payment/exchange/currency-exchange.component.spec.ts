import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { CurrencyExchangeComponent } from './currency-exchange.component';
import { incomeCardsFor } from './income-cards';
import { rateText } from './rate-text';

const account = (id: string, currencyCode: string, currency: string) => ({
  id,
  info: `Счёт ${id}`,
  currencyCode,
  currency,
});
const rubles = account('1', '810', 'RUR');
const dollars = account('2', '840', 'USD');
const euros = account('3', '978', 'EUR');

const api = { get: vi.fn(), post: vi.fn(), publicGet: vi.fn() };
const navigation = { forward: vi.fn(), back: vi.fn() };
const alerts = { showFailure: vi.fn(), closed: vi.fn(), noPaymentAccs: vi.fn() };

let fixture: ComponentFixture<CurrencyExchangeComponent>;
let screen: CurrencyExchangeComponent;
let accounts: { from: object[]; to: object[] };

beforeEach(() => {
  vi.resetAllMocks();
  accounts = { from: [rubles, dollars], to: [rubles, dollars, euros] };
  api.post.mockImplementation(async () => ({
    accIdProducts: { accounts: accounts.from },
    corrAccIdProducts: { accounts: accounts.to },
  }));
  api.publicGet.mockResolvedValue({
    currencyRates: ['840 USD', '978 EUR', '156 CNY'].map((line) => {
      const [currCode, currIso] = line.split(' ');
      return { currCode, currIso, currRate: '1', rateType: { code: 'get' } };
    }),
  });
  // The answer repeats what was asked: "1500" of "810".
  api.get.mockImplementation(async (address: string) => {
    const asked = new URLSearchParams(address.split('?')[1]);
    return { scale: '1', rate: '80', amount: `${asked.get('amount')}.${asked.get('currency')}` };
  });
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: api },
      { provide: NavigationService, useValue: navigation },
      { provide: AlertsService, useValue: alerts },
      { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
    ],
  }).overrideComponent(CurrencyExchangeComponent, { set: { template: '', imports: [] } });
});

const settle = async (): Promise<void> => {
  for (let turn = 0; turn < 3; turn++) {
    await new Promise((resolve) => setTimeout(resolve));
    fixture.detectChanges();
  }
};

async function open(template?: object): Promise<void> {
  fixture = TestBed.createComponent(CurrencyExchangeComponent);
  screen = fixture.componentInstance;
  fixture.componentRef.setInput('template', template);
  fixture.detectChanges();
  await settle();
}

const sums = () => {
  const { writeOffAmount, incomeAmount } = screen.currencyExchangeForm.value;
  return [writeOffAmount, incomeAmount];
};
const type = (name: 'writeOffAmount' | 'incomeAmount', sum: string | null) =>
  screen.currencyExchangeForm.controls[name].setValue(sum);
const chosen = () => [screen.writeOffProduct()?.id, screen.incomeProduct()?.id];

it.each([
  ['810', '840', '1 $ = 92.5 ₽'],
  ['840', '643', '1 $ = 92.5 ₽'],
  ['840', '978', '1 $ = 92.5 €'],
  ['810', '156', '1 ¥ = 92.5 ₽'],
])('tells the rate from %s to %s', (debit, credit, text) => {
  expect(rateText({ debit, credit }, { scale: '1', rate: '92.5' })).toBe(text);
});

it('shows a rate without a scale as the price of one unit', () => {
  expect(rateText({ debit: '810', credit: '840' }, { rate: '92.5' })).toBe('1 $ = 92.5 ₽');
});

it('offers what is in another currency, by currency; rubles have two codes', () => {
  const card = (id: string, currencyCode: string) => ({ id, currencyCode, type: 'account' as const });
  const cards = [card('a', '978'), card('b', '051'), card('c', '643'), card('d', '840'), card('e', '978')];
  expect(incomeCardsFor(cards, '810').map(({ id }) => id)).toEqual(['d', 'a', 'e', 'b']);
});

describe('opens with', () => {
  it.each<[string, object | undefined, (string | undefined)[], object[]?]>([
    ['the first accounts, here the offer of a new one', undefined, ['1', 'CNY']],
    ['dollars to sell for rubles', { exchangeType: 'buy', currencyCode: '840' }, ['2', '1']],
    ['dollars to buy for rubles', { exchangeType: 'sell', currencyCode: '840' }, ['1', '2'], [euros, rubles]],
    ['dollars to buy without rubles', { exchangeType: 'sell', currencyCode: '840' }, ['3', '2'], [dollars, euros]],
    ['a kept exchange', { accId: '2', corrAccId: '3', currCode: '840', payAmount: '5' }, ['2', '3']],
    ['the first account for one that is gone', { accId: '9', corrAccId: '3' }, ['1', '3']],
  ])('%s', async (_, template, ids, from = accounts.from) => {
    accounts.from = from;
    await open(template);
    expect(chosen()).toEqual(ids);
  });

  it('a notice when nothing is left to credit', async () => {
    accounts = { from: [rubles], to: [rubles] };
    api.publicGet.mockResolvedValue({});
    await open();
    expect([screen.info()?.text, screen.isSubmitDisabled()]).toEqual([
      'Нет доступных счетов для совершения перевода',
      true,
    ]);
  });
});

it('counts only the quote for what stands in the form', async () => {
  await open({ exchangeType: 'sell', currencyCode: '840' });
  const late = Promise.withResolvers<object>();
  api.get.mockReturnValueOnce(late.promise);
  type('writeOffAmount', '1');
  type('writeOffAmount', '1500');
  expect([sums(), screen.isSubmitDisabled()]).toEqual([['1500', null], true]);
  await settle();
  late.resolve({ amount: '0.01' });
  await settle();
  expect(sums()).toEqual(['1500', '1500.810']);
  const asked = 'rest/personal/conversion?amount=1500&credit_currency=840&debit_currency=810&currency=810';
  expect(api.get).toHaveBeenLastCalledWith(asked);

  type('incomeAmount', '20');
  await settle();
  expect(sums()).toEqual(['20.840', '20']);
  type('incomeAmount', null);
  await settle();
  expect(sums()).toEqual(['0.840', null]);
});

it('finds no rate in a quote without one', async () => {
  api.get.mockResolvedValue({ amount: '1600.00' });
  await open({ exchangeType: 'sell', currencyCode: '840' });
  expect([screen.info()?.text, screen.rateText()]).toEqual(['Курс перевода не найден', '']);
});

it('leaves no old sum after a failed quote, and orders what was typed after a good one', async () => {
  api.get.mockImplementation(async () => ({ scale: '1', rate: '80', amount: '1600.00' }));
  await open({ exchangeType: 'sell', currencyCode: '840' });
  type('incomeAmount', '20');
  await settle();
  api.get.mockRejectedValueOnce({ errorText: 'Нет связи' });
  type('incomeAmount', '25');
  await settle();
  expect([sums(), screen.info()?.text, screen.isSubmitDisabled()]).toEqual([
    [null, '25'],
    'Курс перевода не найден',
    true,
  ]);

  type('incomeAmount', '20');
  await settle();
  expect([screen.info(), screen.isSubmitDisabled()]).toEqual([undefined, false]);
  await screen.onSubmit();
  const state = navigation.forward.mock.lastCall?.[1] as ConfirmPaymentState;
  expect(state.params).toEqual({
    accId: '1',
    corrAccId: '2',
    currCode: '840',
    exchangeAmount: '20',
    agreeRules: true,
    ignoreWarnings: false,
  });
  expect(state.totalAmount).toEqual({ name: 'Итого к списанию', value: '1600.00', currencyCode: '810' });
});
