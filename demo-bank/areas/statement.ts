/*
 * Gives the operations of one account over a period, as JSON, as a PDF or as a workbook. `period`
 * turns the two dates of the query into a half-open interval, `during` picks the operations inside
 * it, and `table` lays them out for the printed forms. Opening and closing balances are taken from
 * `balanceAt` at the two ends of that interval.
 */
import { Refusal, type Area } from '../core/area.ts';
import type { Customer, Operation } from '../core/customer.ts';
import { stamp } from '../core/days.ts';
import { some } from '../core/lists.ts';
import { decimal, priced } from '../core/money.ts';
import { pdf } from '../core/pdf.ts';
import { workbook } from '../core/workbook.ts';
import { balanceAt } from '../data/history.ts';

/**
 * The start is included and the end is not, so neighbouring periods neither overlap nor leave a
 * gap.
 */
interface Period {
  from: Date;
  /** The midnight after its last day. */
  until: Date;
}

/** "20270305" or "2027-03-05", both days included. */
function period({ date_from: from, date_to: to }: Record<string, string>): Period {
  // Midnight is in the server's local time. `later` adds days, and `Date` carries any overflow:
  // 20270331 with 1 becomes 1 April 2027. A missing date falls back to an empty text, which
  // doesn't match and is refused.
  const midnight = (text = '', later = 0) => {
    const [, year, month, day] = /^(\d{4})-?(\d\d)-?(\d\d)$/.exec(text) ?? [];
    if (!year) throw new Refusal('Неверный период');
    return new Date(Number(year), Number(month) - 1, Number(day) + later);
  };
  return { from: midnight(from), until: midnight(to, 1) };
}

/**
 * The account is matched by its number, not by product id.
 */
const during = ({ operations }: Customer, account: string, { from, until }: Period): Operation[] =>
  operations.filter(({ number, date }) => number === account && date >= from && date < until);

/**
 * The heading row is there even when the period has no operations.
 */
const table = (operations: readonly Operation[]): string[][] => [
  ['Дата', 'Описание', 'Сумма', 'Валюта'],
  ...operations.map(({ date, details, amount, currency }) => [
    date.toLocaleDateString('ru'),
    details,
    decimal(amount),
    currency,
  ]),
];

/** Statements of an account. */
export const statement: Area = (bank) => {
  bank.get('rest/personal/account/statement', ({ customer, query }) => {
    const { account_id: id, account_number: account } = query;
    // `account_id` wins when both are given.
    const number = id ? customer.product(id).number : account;
    // An account number comes straight from the query, so it has to be found among the customer's
    // own products before anything is told about it.
    if (!customer.products.some((product) => product.number === number)) throw new Refusal('Счёт не найден');
    const time = period(query);
    return {
      openingBalance: decimal(balanceAt(customer, number, time.from)),
      closingBalance: decimal(balanceAt(customer, number, time.until)),
      transactions: some(
        during(customer, number, time).map(({ date, details, amount, currency }) => ({
          docDate: stamp(date),
          amount: decimal(amount),
          details,
          currency,
        })),
      ),
    };
  });

  const print = 'rest/personal/statement/operation/print';
  // Shared by both printed forms, so that the PDF and the workbook list the same operations.
  const rows = (customer: Customer, query: Record<string, string>) => {
    const product = customer.product(query['acc_id']);
    const time = period(query);
    return { product, time, rows: table(during(customer, product.number, time)) };
  };
  bank.post(print, ({ customer, query }) => {
    const { product, time, rows: found } = rows(customer, query);
    const balance = (date: Date) => priced(balanceAt(customer, product.number, date), product.currency);
    // One millisecond before the end falls on the last included day: for a period up to 5 March
    // the end is midnight of 6 March, and the PDF has to say 5 March.
    const [first, last] = [time.from, new Date(time.until.getTime() - 1)].map((date) => date.toLocaleDateString('ru'));
    return pdf(
      `Выписка: ${product.info}`,
      `Счёт ${product.number}, с ${first} по ${last}`,
      `Входящий остаток: ${balance(time.from)}`,
      `Исходящий остаток: ${balance(time.until)}`,
      found,
    );
  });
  // The workbook gets the table alone, without balances.
  bank.post(`${print}/xls`, ({ customer, query }) => workbook(rows(customer, query).rows, 'Выписка'));
};
