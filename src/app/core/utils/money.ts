/**
 * A number from what people and servers write: "1 234,56", "1234.56", 1234.56. White space does not count, a single
 * comma without a point is the decimal mark, and reading stops where the number ends. Nothing readable gives NaN.
 */
export function readDecimal(value: unknown): number {
  if (typeof value === 'number') return value;
  if (typeof value !== 'string') return NaN;
  const text = value.replace(/\s/g, '');
  const oneComma = !text.includes('.') && text.split(',').length === 2;
  return parseFloat(oneComma ? text.replace(',', '.') : text);
}

/** Whole kopecks (cents, fillér) of an amount; a missing or unreadable one counts as none. */
export function toKopecks(amount: unknown): number {
  const value = readDecimal(amount);
  // 1.005 * 100 is 100.49999999999999: fifteen digits are what an amount really holds.
  return Number.isFinite(value) ? Math.round(Number((value * 100).toPrecision(15))) : 0;
}

/** Kopecks as requests carry them: 123456 gives "1234.56". */
export function fromKopecks(kopecks: number): string {
  const digits = String(Math.abs(kopecks)).padStart(3, '0');
  return `${kopecks < 0 ? '-' : ''}${digits.slice(0, -2)}.${digits.slice(-2)}`;
}

export function sumMoney(...amounts: readonly unknown[]): string {
  return fromKopecks(amounts.reduce<number>((sum, amount) => sum + toKopecks(amount), 0));
}

/** Rubles have two codes; every other currency has one. */
export function sameCurrency(one: unknown, other: unknown): boolean {
  return currencyKey(one) === currencyKey(other);
}

const rubles = new Set(['810', '643', 'RUR', 'RUB']);
const currencyKey = (code: unknown): string => (rubles.has(String(code)) ? '643' : String(code));
