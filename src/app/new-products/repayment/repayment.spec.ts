import { FormControl } from '@angular/forms';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { maxAmountValidator, prepareSuccessMessage, readRepaymentDate, repaymentDateValidator } from './repayment';

beforeEach(() => vi.useFakeTimers({ now: new Date(2027, 2, 5, 23, 30) }));
afterEach(() => vi.useRealTimers());

it.each([
  ['05.03.2027', '05.03.2027', true],
  ['06.03', '06.03.2027', true],
  ['17.', '17.03.2027', true],
  // Only a draft may keep it.
  ['04.03.2027', '04.03.2027', false],
  ['31.04.2027', undefined, false],
  ['', undefined, false],
  [null, undefined, false],
])('the day %j of a repayment is read as %j, and can be applied for: %s', (text, date, passes) => {
  expect(readRepaymentDate(text)).toBe(date);
  expect(!repaymentDateValidator(new FormControl(text))).toBe(passes);
});

it.each([
  ['1 000,50', 1000.5, true],
  ['1000.51', 1000.5, false],
  ['5000', 0, true],
  [null, 10, true],
])('%j with a debt of %d passes: %s', (amount, debt, passes) => {
  expect(!maxAmountValidator(() => debt)(new FormControl(amount))).toBe(passes);
});

it.each([
  [3, {}, '05 марта будет произведено полное досрочное списание платежа в размере 500\u00a0₽'],
  [
    1,
    {
      payments: [
        { payDate: '2027-02-05', amount: '98' },
        { payDate: '2027-03-05T00:00:00', amount: '99.10' },
      ],
    },
    '05 марта спишется ежемесячный платёж 99.10\u00a0₽ и сумма досрочного погашения — 500\u00a0₽',
  ],
  [
    2,
    { accNumber: '40817810000000001234', payments: [{ payDate: '2027-03-14', amount: '99.10' }, {}] },
    '05 марта спишется сумма досрочного погашения — 500\u00a0₽\n\nПроверьте, чтобы на счету *1234 было достаточно средств',
  ],
])('a repayment of the type %d tells what is known of %j', (repaymentType, known, text) => {
  const repayment = { repaymentType, repaymentAmount: '500', repaymentDate: '2027-03-05', payments: [], ...known };
  expect(prepareSuccessMessage(repayment)).toBe(`\n${text}\n`);
});
