interface Rate {
  /** Numeric code. */
  code: string;
  name: string;
  /** Rubles for one unit: what the bank pays for it, what it asks, and the central bank's own rate. */
  buy: number;
  sell: number;
  official: number;
  /** The bank tells its rates for so many: 1 without it. */
  units?: number;
}

export const rates: Record<string, Rate> = {
  USD: { code: '840', name: 'Доллар США', buy: 77.9, sell: 79.45, official: 78.4 },
  EUR: { code: '978', name: 'Евро', buy: 90.15, sell: 92.5, official: 91.1 },
  GBP: { code: '826', name: 'Фунт стерлингов', buy: 104.2, sell: 107.9, official: 105.6 },
  CNY: { code: '156', name: 'Китайский юань', buy: 10.85, sell: 11.35, official: 11.08 },
  TRY: { code: '949', name: 'Турецкая лира', buy: 2.05, sell: 2.6, official: 2.31, units: 10 },
};

/** The numeric code of a currency; that of the ruble without it. */
export const codeOf = (currency: string): string => rates[currency]?.code ?? '810';

const alphabetic = (currency: string) =>
  Object.entries(rates).find(([name, { code }]) => currency === name || currency === code)?.[0] ?? 'RUB';

/** Units of `to` for one unit of `from`, at the customer's cost. Currencies by letters or numbers. */
export function rate(from: string, to: string): number {
  const [given, wanted] = [alphabetic(from), alphabetic(to)];
  if (given === wanted) return 1;
  return (rates[given]?.buy ?? 1) / (rates[wanted]?.sell ?? 1);
}

export const convert = (amount: number, from: string, to: string): number => Math.round(amount * rate(from, to));

/**
 * What an amount is worth on the other side of an exchange. `currency` is the one the amount is given in: the debited
 * or the credited one. `rate` is the price that customers know: rubles for `scale` units, else the other currency for
 * so many.
 */
export function quote(debit: string, credit: string, currency: string, amount: number) {
  const given = alphabetic(currency) === alphabetic(debit);
  const factor = rate(debit, credit);
  const [priced, shown] = alphabetic(debit) === 'RUB' ? [credit, 1 / factor] : [debit, factor];
  const { units = 1 } = rates[alphabetic(priced)] ?? {};
  return {
    // Whoever names what is to arrive pays for every started kopeck.
    amount: given ? Math.floor(amount * factor + 1e-6) : Math.ceil(amount / factor - 1e-6),
    currency: given ? credit : debit,
    rate: String(Number((shown * units).toFixed(4))),
    scale: String(units),
  };
}
