import assert from 'node:assert/strict';
import { test } from 'node:test';
import { schedule, standing } from './credit.ts';

/** Two of the twelve payments of 10 661,85 have been made. */
const terms = { amount: 120_000_00, percent: 12, months: 12, paid: 2, day: 10 };

test('what the customer pays changes his debt, the next payment and how many are left', () => {
  for (const [paid, debt, next, left] of [
    [[], '100981.68', '10661.85', 10],
    [[5_000_00], '96991.50', '5661.85', 10],
    [[5_000_00, 5_661_85], '91329.65', '10661.85', 9],
    [[50_000_00], '51991.50', '10661.85', 6],
    [[100_981_68], '0.00', undefined, 0],
  ] as const) {
    const now = { ...terms, made: paid.map((amount) => ({ payDate: '2027-03-05', amount })) };
    const { balance, creditInformation } = standing(now);
    assert.deepEqual([balance, creditInformation.nextPaymentAmount], [debt, next]);
    assert.equal(schedule(now).planPays.length, left);
  }
});
