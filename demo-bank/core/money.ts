/** Whole kopecks of an amount as the app sends it: "1234.5", "1 234,50" or a number. */
export function kopecks(amount: string | number | undefined): number {
  const [, sign, rubles, rest = ''] = /^(-?)(\d+)(?:[.,](\d*))?$/.exec(String(amount ?? '').replace(/\s/g, '')) ?? [];
  if (!rubles) return 0;
  const whole = Number(rubles) * 100 + Number(rest.padEnd(2, '0').slice(0, 2));
  return sign ? -whole : whole;
}

/** An amount as people read it: "1 234,50 ₽". */
export const priced = (amount: number, currency = 'RUR'): string =>
  (amount / 100).toLocaleString('ru', { style: 'currency', currency: currency === 'RUR' ? 'RUB' : currency });

/** A rate as people read it: "16,9%". */
export const percent = (rate: string | number | undefined): string => `${String(rate).replace('.', ',')}%`;

/** An amount as the bank sends it: "1234.50". */
export function decimal(amount: number): string {
  const digits = String(Math.abs(Math.round(amount))).padStart(3, '0');
  return `${amount < 0 ? '-' : ''}${digits.slice(0, -2)}.${digits.slice(-2)}`;
}
