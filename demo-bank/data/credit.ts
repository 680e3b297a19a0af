import { decimal } from '../core/money.ts';
import { day } from '../core/days.ts';

export interface Payment {
  payDate: string;
  amount: string;
  principal: string;
  percent: string;
  rest: string;
}

/** A credit paid back in equal parts, each month on today's day of the month plus `days`. */
export interface Terms {
  /** Whole kopecks. */
  amount: number;
  percent: number;
  months: number;
  /** How many payments have been made. */
  paid: number;
  days: number;
}

export function schedule({ amount, percent, months, paid, days }: Terms): { factPays: Payment[]; planPays: Payment[] } {
  const monthly = percent / 1200;
  const equal = Math.round((amount * monthly) / (1 - (1 + monthly) ** -months));
  const payments: Payment[] = [];
  for (let rest = amount, number = 1; number <= months; number++) {
    const interest = Math.round(rest * monthly);
    const principal = number === months ? rest : Math.min(rest, equal - interest);
    rest -= principal;
    payments.push({
      payDate: day(days, number - paid - 1),
      amount: decimal(principal + interest),
      principal: decimal(principal),
      percent: decimal(interest),
      rest: decimal(rest),
    });
  }
  return { factPays: payments.slice(0, paid), planPays: payments.slice(paid) };
}
