import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { amountsFor, getAvailableAmounts, getCurrencyAmounts } from './amounts';
import type { DepositFilters, DepositProduct, PreparedDeposits } from './deposit.types';
import {
  currencyOptions,
  filterDeposits,
  firstFilters,
  getAvailableDays,
  getFiltersByCurrency,
  untouchedFilters,
} from './filters';
import { calcDeposit, calcPeriods } from './income';

const deposit = (fields: Partial<DepositProduct>): DepositProduct => ({
  id: 1,
  currCode: '810',
  currIsoCode: 'RUB',
  minAmount: '1000',
  percentValue: '10',
  validDay: 91,
  validDayFrom: 91,
  validDayTo: 367,
  ...fields,
});

beforeEach(() => vi.useFakeTimers({ now: new Date(2027, 3, 10, 12) }));
afterEach(() => vi.useRealTimers());

describe('the income', () => {
  const bands = {
    useProgressiveRate: true,
    progressiveRates: [
      { dayFrom: 1, dayTo: 90, rate: '5' },
      { dayFrom: 91, dayTo: 181, rate: 6 },
    ],
  };
  const atEnd = { percentOnDeposit: true, paymentPercentSchedule: { id: 1, code: 'period_end' } };
  it.each<[string, Partial<DepositProduct>, number | undefined, number]>([
    ['is simple interest', {}, 73, 2000],
    ['counts thirty days without a term', {}, undefined, 821.92],
    ['ends with the term within a band of rates', bands, 31, 424.66],
    ['counts each band for its own days', bands, 181, 1232.88 + 1495.89],
    [
      'counts a single band that came as a record',
      { ...bands, progressiveRates: bands.progressiveRates[0] },
      31,
      424.66,
    ],
    ['is paid for the whole term at once', atEnd, 73, 2000],
    ['grows with what was added before', { ...atEnd, paymentPercentSchedule: { id: 1, code: 1 } }, 73, 2013.1],
    ['is nothing by an unknown schedule', { ...atEnd, paymentPercentSchedule: { id: 1, code: 9 } }, 73, 0],
  ])('%s', (_name, fields, day, income) => {
    const { depositIncome, fullDepositAmount } = calcDeposit(deposit(fields), { amount: 100_000, day });
    expect(depositIncome).toBeCloseTo(income, 1);
    expect(fullDepositAmount).toBeCloseTo(100_000 + depositIncome, 2);
  });

  it.each<[string, string | number, Date, number[]]>([
    ['monthly', 1, new Date(2027, 3, 10), [20, 31, 30, 9]],
    ['quarterly', 'quarterly', new Date(2027, 3, 10), [81, 9]],
    ['from the last day of a month', 'monthly', new Date(2027, 3, 30), [30, 31, 29]],
    ['past a February', 'monthly', new Date(2027, 0, 30), [1, 28, 31, 30]],
  ])('is added %s', (_name, code, today, periods) => {
    vi.setSystemTime(today);
    expect(calcPeriods(code, { amount: 1, day: 90 })).toEqual(periods);
  });
});

describe('the amounts to choose from', () => {
  it('go from the smallest to the largest in steps that grow', () => {
    const all = getCurrencyAmounts('840', 1000, 1_000_000);
    expect([all.length, all.slice(0, 2), all.slice(-2)]).toEqual([119, [1000, 1100], [900_000, 1_000_000]]);
    const some = getCurrencyAmounts('840', 1550, 500_000);
    expect([some.slice(0, 3), some.at(-1)]).toEqual([[1550, 1600, 1700], 500_000]);
    expect(getCurrencyAmounts('840', 3000, 0).slice(0, 2)).toEqual([3000, 3200]);
    expect(getCurrencyAmounts('840', 2_000_000)).toEqual([]);
  });

  it('begin with the scale when a deposit has no minimum, and go up to its own limits', () => {
    const free = deposit({ minAmount: undefined });
    expect(getAvailableAmounts('810', [free, deposit({ minAmount: 5000 })])[0]).toBe(1000);
    const narrow = deposit({ minAmount: 1200, maxAmount: 1300 });
    expect(amountsFor(narrow, [free, narrow])).toEqual([1200, 1300]);
    const insured = deposit({ minAmount: 850_500, maxAmount: 1_400_000 });
    expect(amountsFor(insured, [free, insured])).toEqual([850_500, 900_000, 950_000, 1_000_000, 1_400_000]);
    const small = deposit({ minAmount: undefined, maxAmount: 500 });
    expect(amountsFor(small, [small])).toEqual([500]);
  });
});

describe('the filters', () => {
  const yuan = deposit({ id: 1, currCode: '156', currIsoCode: 'CNY', isDemand: true });
  const long = deposit({ id: 2, validDay: 181, validDayFrom: 181 });
  const short = deposit({ id: 3, minAmount: '5000', maxAmount: '9000' });
  const shortAndSmall = deposit({ id: 4, minAmount: '2000', move: true, percentOnDeposit: true });
  const anyTime = deposit({ id: 5, isDemand: true });
  const dollars = deposit({
    id: 6,
    currCode: '840',
    currIsoCode: 'USD',
    validDay: 30,
    validDayFrom: 30,
    validDayTo: 60,
  });
  const all = [yuan, long, short, shortAndSmall, anyTime, dollars];
  const prepared = (selectAnyPeriod: boolean, deposits = all): PreparedDeposits => ({
    deposits,
    settings: { selectAnyPeriod },
  });
  const rubles: DepositFilters = { ...untouchedFilters, currency: '810', amount: 2000, day: 91 };

  it('begin with rubles, or the first currency that has a term, there with the shortest one and its smallest amount', () => {
    const yuanForTerm = deposit({ id: 7, currCode: '156', minAmount: '500' });
    expect(firstFilters(prepared(true, [yuanForTerm, ...all]))).toEqual(rubles);
    expect(firstFilters(prepared(true, [dollars, yuanForTerm]))).toMatchObject({ currency: '156', amount: 500 });
    expect(firstFilters(prepared(true, [yuan]))).toMatchObject({ currency: '156', demandOnly: true });
    expect(firstFilters(prepared(true, []))).toBeUndefined();
  });

  it.each<[string, Partial<DepositFilters>, boolean, number[]]>([
    ['any term', {}, true, [4]],
    ['a longer one', { day: 181, amount: 5000 }, true, [2, 3, 4]],
    ['the fixed term alone', { day: 181, amount: 5000 }, false, [2]],
    ['more than one of them takes', { amount: 9001 }, true, [4]],
    ['on demand', { demandOnly: true }, true, [5]],
    ['with additions and interest on the deposit', { move: true, percentPayment: 'percentOnDeposit' }, true, [4]],
    ['in dollars', { currency: '840', day: 30 }, true, [6]],
  ])('find %s', (_name, wishes, selectAnyPeriod, found) => {
    const deposits = filterDeposits(prepared(selectAnyPeriod), { ...rubles, ...wishes });
    expect(deposits.map(({ id }) => id)).toEqual(found);
  });

  it('take both codes of the ruble for one currency, with its scale of amounts', () => {
    const both = [shortAndSmall, deposit({ id: 7, currCode: '643' })];
    expect(currencyOptions(both)).toEqual([{ value: '810', caption: 'RUB' }]);
    expect(filterDeposits(prepared(true, both), rubles).map(({ id }) => id)).toEqual([4, 7]);
    expect(getAvailableAmounts('643', both).slice(0, 2)).toEqual([1000, 2000]);
  });

  it('keep the amount in another currency, and take its shortest term', () => {
    expect(getFiltersByCurrency({ ...rubles, currency: '840' }, prepared(true))).toMatchObject({
      amount: 2000,
      day: 30,
    });
  });

  it('offer the terms of a currency', () => {
    expect(getAvailableDays('810', prepared(false))).toEqual([91, 181]);
    expect(getAvailableDays('840', prepared(true))).toHaveLength(31);
    expect(getAvailableDays('156', prepared(true))).toEqual([]);
  });
});
