import { currencies } from './currencies';

/** What may stand behind a sum: "₽", "RUB", "руб." */
const units = new Set([...currencies.flatMap(({ iso, symbol }) => [iso, symbol]), 'руб', 'руб.', 'р.', 'рублей']);

/**
 * A number from what people and servers write: "1 234,56", "1234.56 руб", 1234.56. White space does not count, nor does
 * the currency behind it, and a single comma without a point is the decimal mark. What else isn't a number to its end is
 * NaN.
 */
export function readDecimal(value: unknown): number {
  if (typeof value === 'number') return value;
  if (typeof value !== 'string') return NaN;
  const text = value
    .replace(/\s/g, '')
    .replace(/(?<=\d)[^\d.,]+\.?$/, (unit) => (units.has(unit) ? '' : unit))
    .replace(/^([^.,]*),([^.,]*)$/, '$1.$2');
  return /^[-+]?(\d+\.?\d*|\.\d+)(e[-+]?\d+)?$/i.test(text) ? Number(text) : NaN;
}

/** A sum of money: a missing one is 0, an unreadable one NaN, and so is everything counted with it. */
export const readSum = (amount: unknown): number =>
  amount === null || amount === undefined || (typeof amount === 'string' && !amount.trim()) ? 0 : readDecimal(amount);

/** A positive amount, else 0. */
export const parseAmount = (amount: unknown): number => Math.max(0, readDecimal(amount) || 0);

/** The nearest whole number of tenths, hundredths and so on; a half goes away from zero. */
function inUnits(value: number, digits: number): number {
  // 1.005 * 100 is 100.49999999999999: fifteen digits are what an amount really holds.
  const units = Math.round(Number((Math.abs(value) * 10 ** digits).toPrecision(15)));
  return value < 0 && units ? -units : units;
}

/** Whole kopecks (cents, fillér) of a sum. */
export const toKopecks = (amount: unknown): number => inUnits(readSum(amount), 2);

/** The amount with exactly so many decimals after a point; nothing readable is 0. */
export function toDecimals(amount: unknown, digits: number): string {
  const value = readDecimal(amount);
  return (Number.isFinite(value) ? inUnits(value, digits) / 10 ** digits : 0).toFixed(digits);
}

/** Kopecks as requests carry them: 123456 gives "1234.56". */
export function fromKopecks(kopecks: number): string {
  if (Number.isNaN(kopecks)) return 'NaN';
  const digits = String(Math.abs(kopecks)).padStart(3, '0');
  return `${kopecks < 0 ? '-' : ''}${digits.slice(0, -2)}.${digits.slice(-2)}`;
}

export function sumMoney(...amounts: readonly unknown[]): string {
  return fromKopecks(amounts.reduce<number>((sum, amount) => sum + toKopecks(amount), 0));
}

/** The total as the bank tells it, else counted from its parts; NaN when one of these is missing too. */
export function readTotal(total: unknown, ...parts: readonly unknown[]): number {
  const told = readDecimal(total);
  return Number.isNaN(told) ? Number(sumMoney(...parts.map(readDecimal))) : told;
}

/** Rubles have two codes; every other currency has one. */
export function sameCurrency(one: unknown, other: unknown): boolean {
  return currencyKey(one) === currencyKey(other);
}

const rubles = new Set(['810', '643', 'RUR', 'RUB']);
const currencyKey = (code: unknown): string => (rubles.has(String(code)) ? '643' : String(code));
