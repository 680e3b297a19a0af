import { toKopecks } from '@app/core/utils/money';
import { getArray } from '@app/core/utils/values';
import type { DepositIncome, DepositProduct, DepositTerms, PaymentPercentSchedule } from './deposit.types';

/** A deposit on demand is counted for so many days. */
export const demandDays = 30;

/** Months in one period of interest; 0: the whole term. */
const periodMonths: Readonly<Record<string, number | undefined>> = {
  ...{ 1: 1, monthly: 1 },
  ...{ 2: 3, quarterly: 3 },
  ...{ 3: 0, period_end: 0 },
  ...{ 4: 12, annually: 12 },
};

/** What a deposit brings, and what the customer has in the end, to the hundredth. */
export function calcDeposit(deposit: DepositProduct, terms: DepositTerms): DepositIncome {
  const income = exactIncome(deposit, terms);
  return {
    depositIncome: toKopecks(income) / 100,
    fullDepositAmount: toKopecks(terms.amount + income) / 100,
  };
}

function exactIncome(deposit: DepositProduct, terms: DepositTerms): number {
  const { percentValue, useProgressiveRate, progressiveRates, percentOnDeposit, paymentPercentSchedule } = deposit;
  const days = daysOf(terms);
  const interest = (count: number, rate: unknown, amount = terms.amount): number =>
    (count * (Number(rate) / 100) * amount) / 365;

  if (useProgressiveRate) {
    return getArray(progressiveRates).reduce((income, { dayFrom, dayTo, rate }) => {
      const count = Math.max(0, Math.min(dayTo, days) - dayFrom + 1);
      return income + interest(count, rate);
    }, 0);
  }
  if (!percentOnDeposit) return interest(days, percentValue);
  return calcPeriods(paymentPercentSchedule?.code, terms).reduce(
    (income, count) => income + interest(count, percentValue, terms.amount + income),
    0,
  );
}

/** The days of each period after which the interest is added to the deposit; none for an unknown schedule. */
export function calcPeriods(code: PaymentPercentSchedule['code'], terms: DepositTerms): number[] {
  const months = periodMonths[code ?? ''];
  let left = daysOf(terms);
  if (months === undefined) return [];
  if (!months) return [left];

  const today = new Date();
  // Counted from the first of the month, so that none is skipped.
  let month = today.getMonth();
  const nextPeriod = (): number => {
    const from = Date.UTC(today.getFullYear(), month);
    return (Date.UTC(today.getFullYear(), month + months) - from) / 86_400_000;
  };
  const periods: number[] = [];
  // On the last day of a period nothing is left of it: a whole one begins.
  for (let days = nextPeriod() - today.getDate() || nextPeriod(); left > 0; days = nextPeriod()) {
    periods.push(Math.min(days, left));
    left -= days;
    month += months;
  }
  return periods;
}

const daysOf = ({ day, demandOnly }: DepositTerms): number => (demandOnly ? 0 : day) || demandDays;

/** The best rate of a progressive deposit. */
export const bestRate = ({ progressiveRates }: DepositProduct): number =>
  Math.max(0, ...getArray(progressiveRates).map(({ rate }) => Number(rate)));
