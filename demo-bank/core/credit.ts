import { day, monthly } from './days.ts';
import { decimal } from './money.ts';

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
  /** How many payments had been made when the demo bank started. */
  paid: number;
  /** The day of the month on which the customer pays. */
  day: number;
  /** What he has paid since. */
  made?: readonly { payDate: string; amount: number }[];
}

/** How many months from now the payment falls on with that number (1 is the first). */
export const monthOf = ({ paid, day }: Terms, number: number): number =>
  number - paid - (new Date().getDate() < day ? 1 : 0);

/** Of each payment the interest of its month comes first. Who pays more than is due, pays fewer times. */
export function schedule(terms: Terms): { factPays: Payment[]; planPays: Payment[] } {
  const { amount, months, paid, made = [] } = terms;
  const share = terms.percent / 1200;
  const equal = Math.round((amount * share) / (1 - (1 + share) ** -months));
  let [rest, number] = [amount, 1];
  /** What is left of the payment with that number, and how much of it is interest. */
  let [due, interest] = [0, 0];
  const begin = () => {
    interest = Math.round(rest * share);
    due = number < months ? Math.min(equal, rest + interest) : rest + interest;
  };
  const pay = (payDate: string, sum: number): Payment => {
    // The whole debt ends the credit, whatever interest would still come.
    const percent = sum < rest ? Math.min(interest, sum) : sum - rest;
    const principal = sum - percent;
    [rest, due, interest] = [rest - principal, due - sum, interest - percent];
    if (due <= 0) {
      number++;
      begin();
    }
    return {
      payDate,
      amount: decimal(sum),
      principal: decimal(principal),
      percent: decimal(percent),
      rest: decimal(rest),
    };
  };
  const planned = () => pay(monthly(terms.day, monthOf(terms, number)), due);

  begin();
  const factPays = Array.from({ length: paid }, planned);
  for (const { payDate, amount } of made) factPays.push(pay(payDate, amount));
  const planPays: Payment[] = [];
  while (rest > 0) planPays.push(planned());
  return { factPays, planPays };
}

/** What each payment changes in the record of a credit. */
export function standing(terms: Terms) {
  const { factPays, planPays } = schedule(terms);
  const balance = factPays.at(-1)?.rest ?? decimal(terms.amount);
  const next = planPays.at(0);
  return {
    balance,
    endDate: planPays.at(-1)?.payDate ?? day(0),
    creditInformation: {
      nextPayDate: next?.payDate,
      nextPaymentAmount: next?.amount,
      nextPayAmountMain: next?.principal,
      nextPayAmountPercent: next?.percent,
      outstandingAmountAll: balance,
    },
  };
}
