/** Rubles for one unit: what the bank pays for it and what it asks. */
export const rates: Record<string, { code: string; name: string; buy: number; sell: number }> = {
  USD: { code: '840', name: 'Доллар США', buy: 78.4, sell: 82.1 },
  EUR: { code: '978', name: 'Евро', buy: 90.25, sell: 94.7 },
  CNY: { code: '156', name: 'Китайский юань', buy: 10.85, sell: 11.6 },
};

const alphabetic = (currency: string) =>
  Object.entries(rates).find(([name, { code }]) => currency === name || currency === code)?.[0] ?? 'RUB';

/** Units of `to` for one unit of `from`, at the customer's cost. Currencies by letters or numbers. */
export function rate(from: string, to: string): number {
  const [given, wanted] = [alphabetic(from), alphabetic(to)];
  if (given === wanted) return 1;
  return (rates[given]?.buy ?? 1) / (rates[wanted]?.sell ?? 1);
}

export const convert = (amount: number, from: string, to: string): number => Math.round(amount * rate(from, to));
