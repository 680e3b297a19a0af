import { decimal } from './money.ts';
import { monthly } from './days.ts';

export interface Payment {
  payDate: string;
  amount: string;
  principal: string;
  percent: string;
  rest: string;
}

/** A credit paid back in equal parts. */
export interface Terms {
  /** Whole kopecks. */
  amount: number;
  percent: number;
  months: number;
  /** How many payments have been made. */
  paid: number;
  /** The day of the month on which the customer pays. */
  day: number;
}

/** How many months from now the payment falls on with that number (1 is the first). */
export const monthOf = ({ paid, day }: Terms, number: number): number =>
  number - paid - (new Date().getDate() < day ? 1 : 0);

export function schedule(terms: Terms): { factPays: Payment[]; planPays: Payment[] } {
  const { amount, percent, months, paid, day } = terms;
  const share = percent / 1200;
  const equal = Math.round((amount * share) / (1 - (1 + share) ** -months));
  const payments: Payment[] = [];
  for (let rest = amount, number = 1; number <= months; number++) {
    const interest = Math.round(rest * share);
    const principal = number === months ? rest : Math.min(rest, equal - interest);
    rest -= principal;
    payments.push({
      payDate: monthly(day, monthOf(terms, number)),
      amount: decimal(principal + interest),
      principal: decimal(principal),
      percent: decimal(interest),
      rest: decimal(rest),
    });
  }
  return { factPays: payments.slice(0, paid), planPays: payments.slice(paid) };
}
