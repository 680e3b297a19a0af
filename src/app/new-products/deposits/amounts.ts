import { sameCurrency } from '@app/core/utils/money';
import type { DepositProduct } from './deposit.types';

/** Amounts from a lower to an upper bound, in steps. The rows adjoin, and every bound is a multiple of its step. */
interface AmountSteps {
  readonly settings: readonly [AmountStep, ...AmountStep[]];
}

interface AmountStep {
  readonly interval: readonly [from: number, to: number];
  readonly step: number;
}

export const rubleDepositAmountSteps: AmountSteps = {
  settings: [
    { interval: [1000, 10_000], step: 1000 },
    { interval: [10_000, 100_000], step: 5000 },
    { interval: [100_000, 1_000_000], step: 50_000 },
    { interval: [1_000_000, 10_000_000], step: 500_000 },
    { interval: [10_000_000, 100_000_000], step: 5_000_000 },
  ],
};

export const depositAmountSteps: AmountSteps = {
  settings: [
    { interval: [1000, 3000], step: 100 },
    { interval: [3000, 9000], step: 200 },
    { interval: [9000, 24_000], step: 500 },
    { interval: [24_000, 80_000], step: 2000 },
    { interval: [80_000, 100_000], step: 20_000 },
    { interval: [100_000, 1_000_000], step: 100_000 },
  ],
};

const stepsOf = (currency: string): AmountSteps['settings'] =>
  (sameCurrency(currency, '810') ? rubleDepositAmountSteps : depositAmountSteps).settings;

/** The smallest amount that a deposit takes: its minimum, or else the first step of its currency's scale. */
export const smallestAmount = ({ minAmount, maxAmount, currCode }: DepositProduct): number =>
  Number(minAmount) || Math.min(stepsOf(currCode)[0].interval[0], Number(maxAmount) || Infinity);

/** The amounts that a slider steps through, with both ends. */
export function getCurrencyAmounts(currency: string, minimum: number, maximum?: number): number[] {
  const rows = stepsOf(currency).filter(({ interval: [from, to] }) => to >= minimum && (!maximum || from < maximum));
  const last = rows.at(-1);
  if (!last) return [];
  const end = maximum ? Math.trunc(maximum) : last.interval[1];

  const amounts: number[] = [];
  let amount = minimum;
  for (const row of rows) {
    const to = row === last ? end : row.interval[1];
    for (; amount < to; amount = (Math.floor(amount / row.step) + 1) * row.step) amounts.push(amount);
  }
  return [...amounts, end];
}

/** The amounts for all deposits of a currency. */
export function getAvailableAmounts(currency: string, deposits: readonly DepositProduct[]): number[] {
  const [, highest] = stepsOf(currency).at(-1)!.interval;
  const ofCurrency = deposits.filter(({ currCode }) => sameCurrency(currCode, currency));
  if (!ofCurrency.length) return [];
  return getCurrencyAmounts(
    currency,
    Math.min(...ofCurrency.map(smallestAmount)),
    Math.max(...ofCurrency.map(({ maxAmount }) => Math.min(Number(maxAmount) || highest, highest))),
  );
}

/** This deposit's own limits, which may be no steps of the scale, and the amounts of its currency between them. */
export function amountsFor(deposit: DepositProduct, deposits: readonly DepositProduct[]): number[] {
  const [minimum, maximum] = [smallestAmount(deposit), Number(deposit.maxAmount) || Infinity];
  const between = getAvailableAmounts(deposit.currCode, deposits).filter(
    (amount) => amount > minimum && amount < maximum,
  );
  return [...new Set([minimum, ...between, maximum])].filter(Number.isFinite);
}
