import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ProductsService } from '@app/accounts/products.service';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { alerts, api, type BankAnswers, navigation, setUpPaymentForm } from '../../../testing/payment-form';
import { SelffreeComponent } from './selffree.component';
import { conversionRateLine } from './transfer';

const product = (id: string, currencyCode: string, currency: string) => ({
  id,
  info: `Счёт ${id}`,
  currencyCode,
  currency,
  status: 'new',
});
const rubles = product('1', '810', 'RUR');
const moreRubles = product('2', '643', 'RUB');
const dollars = product('3', '840', 'USD');
const euros = product('4', '978', 'EUR');
const all = { cards: rubles, accounts: [moreRubles, dollars, euros] };

const cardsOfOne = { cards: [rubles, moreRubles].map((card) => ({ ...card, number: '40817810000000000001' })) };

const path = 'rest/personal/document/create/selffree';

let answers: BankAnswers;
let fixture: ComponentFixture<SelffreeComponent>;
let screen: SelffreeComponent;
let noCards: boolean | undefined;

beforeEach(() => {
  vi.useFakeTimers();
  answers = {
    'rest/personal/product': () => all,
    'rest/personal/conversion/define': () => ({ mode: 'ANY' }),
    'rest/personal/conversion?': () => ({ amount: '20.00', rate: '75.495', currency: '840' }),
    [`${path}?mode=products`]: () => ({ accIdProducts: all, corrAccIdProducts: all }),
    [`${path}?mode=commission`]: () => ({ amount: '0' }),
    [path]: () => ({}),
  };
  setUpPaymentForm(SelffreeComponent, answers);
});
afterEach(() => void vi.useRealTimers());

const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

async function open(inputs: Record<string, unknown> = {}): Promise<void> {
  fixture = TestBed.createComponent(SelffreeComponent);
  screen = fixture.componentInstance;
  noCards = undefined;
  screen.noCardsEmitter.subscribe((value) => (noCards = value));
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  await settle();
}

async function choose(from: { id: string }, to: { id: string }): Promise<void> {
  await screen.slideChanged(from.id, 'accIdProducts');
  await screen.slideChanged(to.id, 'corrAccIdProducts');
}

const enter = (values: { amount?: string; currency?: string }) =>
  screen.selffree.controls.conversion.patchValue(values);

/** What the confirmation is opened with. */
async function submit(): Promise<ConfirmPaymentState | undefined> {
  await screen.onSubmit();
  return (navigation.forward.mock.lastCall as unknown[] | undefined)?.[1] as ConfirmPaymentState | undefined;
}

describe('a transfer between own accounts', () => {
  const ids = (from: { id: string }, to: { id: string }) => ({ accId: from.id, corrAccId: to.id });

  it.each([
    {
      name: 'rubles of both codes are one currency',
      from: rubles,
      to: moreRubles,
      mode: {},
      entered: { amount: '1500.5' },
      params: { payAmount: '1500.5', amount: '1500.5' },
      sums: [1500.5, '1500.5'],
    },
    {
      name: 'what leaves in rubles',
      from: rubles,
      to: dollars,
      mode: { mode: 'PAYER_ACC' },
      entered: { amount: '1500' },
      params: { payAmount: '1500', currCode: '810' },
      sums: [1500, '20.00'],
    },
    {
      name: 'what leaves, for a bank that calls rubles by their other code',
      from: rubles,
      to: dollars,
      mode: { mode: 'WEAK', currency: '643' },
      entered: { amount: '1500' },
      params: { payAmount: '1500', currCode: '810' },
      sums: [1500, '20.00'],
    },
    {
      name: 'what arrives in euros, by choice',
      from: dollars,
      to: euros,
      mode: { mode: 'ANY' },
      entered: { amount: '18', currency: '978' },
      params: { amount: '18', currCode: '978' },
      sums: [20, '18'],
    },
  ])('fixes the sum: $name', async ({ from, to, mode, entered, params, sums }) => {
    answers['rest/personal/conversion/define'] = () => mode;
    await open();
    await choose(from, to);
    enter(entered);
    await settle(1000);
    const state = await submit();
    expect(state?.params).toEqual({ ...ids(from, to), ...params });
    expect(state?.details?.map(({ value }) => value)).toEqual([from.info, to.info, ...sums]);
  });

  it('asks for the fee under the loader, and adds it to the total', async () => {
    answers[`${path}?mode=commission`] = () => ({ amount: '39.1' });
    await open();
    await choose(rubles, moreRubles);
    enter({ amount: '1000.2' });
    const during = vi.spyOn(TestBed.inject(LoaderControlService), 'during');
    const state = await submit();
    expect(during).toHaveBeenCalledOnce();
    expect(state?.totalAmount).toEqual({ name: 'Итого к списанию', value: 1039.3, currencyCode: '810' });
    expect(state?.details).toContainEqual({ name: 'Сумма комиссии', value: 39.1, currencyCode: '810' });
  });

  it('tells products of one name apart', async () => {
    const [one, other] = ['40817810400000005526', '40817810400000005531'].map((number, index) => ({
      ...product(`${index + 5}`, '810', 'RUR'),
      info: 'Текущий счёт',
      number,
    }));
    const accounts = { accounts: [one, other, rubles] };
    answers['rest/personal/product'] = () => accounts;
    answers[`${path}?mode=products`] = () => ({ accIdProducts: accounts, corrAccIdProducts: accounts });
    await open();
    await choose(other, rubles);
    enter({ amount: '5' });
    const [from, to] = (await submit())?.details ?? [];
    expect([from.value, to.value]).toEqual(['Текущий счёт *5531', 'Счёт 1']);
  });

  it.each([
    ['empties the sum when the bank fixes another currency', 'PAYEE_ACC', [dollars], undefined, null],
    ['empties the sum when both accounts are in other currencies', 'ANY', [dollars, euros], undefined, null],
    ['keeps the sum for the currency that he chooses', 'ANY', [dollars], '840', '500'],
  ])('%s', async (_, mode, [to, from = rubles], currency, sum) => {
    answers['rest/personal/conversion/define'] = () => ({ mode });
    await open();
    await choose(rubles, moreRubles);
    enter({ amount: '500' });
    await choose(from, to);
    if (currency) enter({ currency });
    expect(screen.selffree.value.conversion?.amount).toBe(sum);
  });

  it.each([
    ['the products', 'rest/personal/product'],
    ['the currency of the sum', 'rest/personal/conversion/define'],
  ])('takes no taps until the bank has told %s', async (_, address) => {
    const answer = Promise.withResolvers();
    answers[address] = () => answer.promise;
    const during = vi.spyOn(TestBed.inject(LoaderControlService), 'during');
    await open();
    void choose(rubles, euros);
    await settle();
    expect(during.mock.settledResults.at(-1)?.type).toBe('incomplete');
  });

  it('says so when the product to replenish isn’t offered', async () => {
    await open({ corrAccId: '9' });
    expect(alerts.showInfoAlert).toHaveBeenCalledOnce();
  });

  it('counts only the newest quote, a second after its answer', async () => {
    const late = Promise.withResolvers();
    answers['rest/personal/conversion?'] = (address) =>
      address.endsWith('amount=1') ? late.promise : { amount: '20.00', rate: '75.5' };
    await open();
    await choose(rubles, dollars);
    enter({ amount: '1' });
    await settle();
    enter({ amount: '1500' });
    late.resolve({ amount: '0.01' });
    await settle(999);
    expect(screen.calculatingConversion()).toBe(true);
    expect(await submit()).toBeUndefined();
    await settle(1);
    expect(screen.selffree.value.request).toMatchObject({ payAmount: '1500', amount: '20.00' });

    enter({ amount: '' });
    expect(screen.selffree.value.request).toMatchObject({ payAmount: null, amount: null });
    expect(api.get.mock.calls.map(([address]) => address)).toContain(
      'rest/personal/conversion?debit_currency=810&credit_currency=840&currency=810&amount=1500',
    );
  });

  it.each([
    [{ rate: '75.495' }, 'Курс перевода 1 $ = 75.50 ₽'],
    [{ rate: '7549.5', scale: '100' }, 'Курс перевода 1 $ = 75.50 ₽'],
    [{}, undefined],
  ])('shows the price of one unit for the quote %j', (quote, line) => {
    const pair = { debit: rubles, credit: dollars } as unknown as Parameters<typeof conversionRateLine>[0];
    expect(conversionRateLine(pair, quote)).toBe(line);
  });

  it('goes on with its own products when the list of all fails to load', async () => {
    answers['rest/personal/product'] = () => Promise.reject({ errorText: 'Нет связи' });
    await open();
    await choose(rubles, dollars);
    enter({ amount: '1500' });
    await settle(1000);
    expect((await submit())?.params).toEqual({ ...ids(rubles, dollars), payAmount: '1500', currCode: '810' });
  });

  it('does not go on with a fee for values that have changed since', async () => {
    const fee = Promise.withResolvers();
    answers[`${path}?mode=commission`] = () => fee.promise;
    await open();
    await choose(rubles, moreRubles);
    enter({ amount: '1000' });
    const submitted = screen.onSubmit();
    enter({ amount: '2000' });
    fee.resolve({});
    await submitted;
    expect(navigation.forward).not.toHaveBeenCalled();
  });
});

it('shows the new balances after a payment, also when the first try to load them fails', async () => {
  await open();
  const paid = { accounts: [{ ...rubles, balance: '1' }, moreRubles] };
  answers[`${path}?mode=products`] = () => {
    answers[`${path}?mode=products`] = () => ({ accIdProducts: paid, corrAccIdProducts: paid });
    return Promise.reject({ status: 0 });
  };
  TestBed.inject(ProductsService).cleanCache = true;
  await screen.refresh();
  expect(screen['data']()?.accIdCards).toMatchObject([{ balance: '1' }, {}]);
});

describe('what it starts with', () => {
  it.each([
    ['the first product', {}, '1'],
    ['not the one to replenish', { corrAccId: '1' }, '2'],
    ['that of the template', { template: { accId: '3', corrAccId: '1' } }, '3'],
    ['not where the template pays to, when its own is gone', { template: { accId: '9', corrAccId: '1' } }, '2'],
    ['not the only one that can be filled', {}, '2', { cards: rubles }],
  ])('%s', async (_, inputs, accId, corrAccIdProducts: object = all) => {
    answers[`${path}?mode=products`] = () => ({ accIdProducts: all, corrAccIdProducts });
    await open(inputs);
    expect(noCards).toBe(false);
    expect(screen.selffree.value.request?.accId).toBe(accId);
  });

  it.each([
    ['nowhere to transfer to', all, {}, {}],
    ['a single product', { cards: rubles }, { cards: rubles }, {}],
    ['two cards on one account', cardsOfOne, cardsOfOne, {}],
    ['nothing to transfer from', undefined, all, {}],
    ['only the product to replenish', { cards: rubles }, all, { corrAccId: '1' }],
  ])('a notice for %s', async (_, accIdProducts, corrAccIdProducts, inputs) => {
    answers[`${path}?mode=products`] = () => ({ accIdProducts, corrAccIdProducts });
    await open(inputs);
    expect(noCards).toBe(true);
  });
});

it('fills no card from its own account', async () => {
  const products = { ...cardsOfOne, accounts: dollars };
  answers[`${path}?mode=products`] = () => ({ accIdProducts: products, corrAccIdProducts: products });
  await open({ corrAccId: '1' });
  const filled = () => screen['filteredCorrAccIdCards']()?.map(({ id }) => id);
  expect([screen.selffree.value.request?.accId, filled()]).toEqual(['3', ['1', '2']]);
  await screen.slideChanged('2', 'accIdProducts');
  expect(filled()).toEqual(['3']);
});

describe('a template', () => {
  it.each([
    ['of the debited sum', { currCode: '810', accCurr: '810', payAmount: 1500, amount: 20 }, '1500', '810'],
    ['of the credited sum', { currCode: '840', accCurr: '810', payAmount: 1500, amount: 20 }, '20', '840'],
    [
      'in rubles by their other code',
      { currCode: '643', accCurr: '840', payAmount: 20, amount: 1500, accId: '3', corrAccId: '1' },
      '1500',
      '810',
    ],
    ['made of a finished transfer', { currCode: '810', payAmount: '1500' }, '1500', '810'],
    ['with both sums, and no currency of the account', { currCode: '810', payAmount: 1500, amount: 20 }, '1500', '810'],
  ])('%s fills the form', async (_, sums, amount, currency) => {
    const template = { accId: '1', corrAccId: '3', ...sums };
    await open({ template });
    await screen.slideChanged(template.corrAccId, 'corrAccIdProducts');
    expect(screen.selffree.value.conversion).toMatchObject({ amount, currency });
  });

  it.each([
    ['to', { accId: '1', corrAccId: '9' }],
    ['from', { accId: '9', corrAccId: '2' }],
  ])('%s a product that is no longer offered loses its sum', async (_, products) => {
    await open({ template: { ...products, amount: '5', payAmount: '5' } });
    await screen.slideChanged('2', 'corrAccIdProducts');
    expect(screen.selffree.value.conversion?.amount).toBeNull();
    expect(await submit()).toBeUndefined();
  });

  it('is saved without a fee and without a confirmation', async () => {
    await open({ template: { accId: '1', corrAccId: '2', amount: '5', payAmount: '5' }, templateId: 't1' });
    await screen.slideChanged('2', 'corrAccIdProducts');
    expect(await submit()).toBeUndefined();
    expect(api.post.mock.lastCall).toEqual([
      path,
      { id: 't1', accId: '1', corrAccId: '2', payAmount: '5', amount: '5' },
    ]);
    expect(navigation.back).toHaveBeenCalledOnce();
  });
});
