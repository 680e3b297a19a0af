import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { UserDataService } from '@app/core/customer/user-data.service';
import { ProductsService } from '@app/accounts/products.service';
import type { Product, ProductType } from '@app/accounts/products.types';
import { ProductInfoService } from './product-info.service';

const product = (productType: ProductType, fields: Partial<Product> = {}): Product => ({
  id: '1',
  productType,
  currency: 'RUR',
  currencyCode: '810',
  ...fields,
});

describe('ProductInfoService', () => {
  const get = vi.fn();
  const getPaymentSchedule = vi.fn();
  const updateProductCardMessage = vi.fn();
  let info: ProductInfoService;

  beforeEach(() => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { get } },
        { provide: UserDataService, useValue: { getPaymentSchedule } },
        { provide: ProductsService, useValue: { getProductInfo: () => 'Имя', updateProductCardMessage } },
      ],
    });
    info = TestBed.inject(ProductInfoService);
  });

  const about = (type: ProductType, fields: Partial<Product>) =>
    Object.fromEntries(info.getProductAbout(product(type, fields)).data!.map(({ title, value }) => [title, value]));

  it('names the schedule of an unsigned loan by the first name it has, and offers no file', () => {
    const loan = { id: '5', docType: 'loan', alias: '', info: 'На ремонт', typeCaption: 'Кредит' };
    expect(info.getRfclPaymentSchedule(loan)).toMatchObject({ id: '5', subtitle: 'На ремонт', iconBtns: [] });
  });

  it('tells of a card or an account what it has, and always its amounts, but no balance that the bank hasn’t told', () => {
    expect(
      about('card', { smsInformOn: 'false', smsPhone: '+7', closeDate: '2027-03-05', endDate: '2030-01-01' }),
    ).toEqual({
      'Дата окончания действия': '05.03.2027',
      'SMS-информирование': 'Нет',
      Остаток: '—',
      'Кредитный лимит': '0,00 ₽',
      'Неснижаемый остаток': '0,00 ₽',
    });
    expect(about('account', {})).toEqual({ Остаток: '—', Заблокировано: '0,00 ₽' });
  });

  it('tells neither a first sum nor an interest to come of a deposit where the bank hasn’t', () => {
    expect(about('deposit', {})).toMatchObject({
      'Первоначальная сумма вклада': '—',
      'Планируемая сумма процентов к выплате': '—',
    });
  });

  it('tells of the limit of a credit card that it may be spent', () => {
    expect(about('card', { vid: '5', limit: '150000' })).not.toHaveProperty('Неснижаемый остаток');
  });

  it.each([
    [{}, 'Да', 'Да', undefined],
    [{ depositIsMove: 'false', depositIsRemove: 'true', isCapitaliz: 'false' }, 'Нет', 'Да', 'Нет'],
  ])('a deposit %o can be topped up: %s, partly withdrawn: %s', (fields, move, remove, capitalised) => {
    expect(about('deposit', fields)).toMatchObject({
      'Возможность пополнения': move,
      'Возможность частичного списания': remove,
    });
    expect(about('deposit', fields)['Капитализация процентов']).toBe(capitalised);
  });

  it.each([
    ['quarterly', 'Ежеквартально'],
    ['at the end of the deposit period', 'В конце срока вклада'],
    ['every blue moon', 'every blue moon'],
  ])('interest that is paid %s reads %s', (depositPeriodPayPercent, text) => {
    expect(about('deposit', { depositPeriodPayPercent })['Начисление процентов']).toBe(text);
  });

  const bankingInformation = { name: 'Банк', bic: '044' };
  it.each<[string, Product, string]>([
    ['rubles', product('account', { number: '408', bankingInformation }), 'Банк|044|408'],
    ['a credit', product('credit', { number: '455', creditInformation: { repaymentAccount: '408' } }), '408'],
    [
      'abroad',
      product('account', { number: '408', bankingInformation, swiftBankingInformation: { beneficiary: 'ANNA' } }),
      'ANNA',
    ],
  ])('gives the requisites for %s', (_, of, expected) => {
    const { requisites, title } = info.getProductRequisites(of);
    expect(requisites.map(({ value }) => value).join('|')).toBe(expected);
    expect(title).toBe('Имя');
  });

  it('puts the payments made before those to come', async () => {
    getPaymentSchedule.mockResolvedValue({ factPays: { rest: 3 }, planPays: [{ rest: 2 }, { rest: 1 }], currency: {} });
    const { schedule, currencyCode } = await info.generateCreditPaymentSchedule('1');
    expect(getPaymentSchedule, 'a payment may have been made since').toHaveBeenCalledExactlyOnceWith('1', true);
    expect(schedule.map(({ type, rest }) => `${type} ${rest}`)).toEqual(['fact 3', 'plan 2', 'plan 1']);
    expect(currencyCode).toBe('');
  });

  it.each([
    [null, []],
    [{ label: 'Плата', value: '0' }, [{ title: 'Плата', value: '0' }]],
    [{ value: 'С 1 марта' }, [{ value: 'С 1 марта' }]],
  ])('reads the tariff %o', async (answer, rows) => {
    get.mockResolvedValue(answer);
    expect(await info.getTariffInfo('1')).toEqual(rows);
  });

  it("asks for a card's details once, unless a refresh is forced", async () => {
    get.mockResolvedValue({});
    for (const refresh of [false, false, true]) await info.getCardInfo('1', refresh);
    expect(get).toHaveBeenCalledTimes(2);
  });

  it('reminds of the next payment of a credit card, while there is one', () => {
    const creditCardInfo = { compPayment: '4300', compPaymentDate: '25.01.2027' };
    info.updateCreditCardNextPaymentInfo(product('card'), { creditCardInfo });
    const text = 'Ближайший платеж 25.01.2027: 4\u00a0300,00\u00a0₽';
    expect(updateProductCardMessage).toHaveBeenLastCalledWith('1', { type: 'error', text });
    info.updateCreditCardNextPaymentInfo(product('card'), { creditCardInfo: { compPayment: '0' } });
    expect(updateProductCardMessage).toHaveBeenLastCalledWith('1', undefined);
  });
});
