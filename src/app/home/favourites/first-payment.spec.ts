import { expect, it } from 'vitest';
import { hasPayment } from './first-payment';

const plan = { periodicity: '', week: '', month: '', quarter: '', repeatTo: '' };

it.each([
  // 2027-04-10 is a Saturday.
  ['2027-04-10', { periodicity: 'onetime', repeatTo: '2027-04-10' }, true],
  ['2027-04-10', { periodicity: 'day', repeatTo: '2027-04-10' }, false],
  ['2027-04-10', { periodicity: 'day', repeatTo: '2027-04-11' }, true],
  ['2027-04-10', { periodicity: 'week', week: '6', repeatTo: '2027-04-11' }, true],
  ['2027-04-10', { periodicity: 'week', week: '2', repeatTo: '2027-04-13' }, true],
  ['2027-04-10', { periodicity: 'week', week: '3', repeatTo: '2027-04-13' }, false],
  ['2027-04-10', { periodicity: 'month', month: '10', repeatTo: '2027-04-10' }, false],
  ['2027-04-10', { periodicity: 'month', month: '10', repeatTo: '2027-04-11' }, true],
  ['2027-04-10', { periodicity: 'month', month: '31', repeatTo: '2027-05-01' }, true],
  ['2027-04-10', { periodicity: 'month', month: '9', repeatTo: '2027-05-08' }, false],
  ['2027-04-10', { periodicity: 'month', month: '9', repeatTo: '2027-05-09' }, true],
  ['2027-02-15', { periodicity: 'quarter', quarter: '1', month: '10', repeatTo: '2027-04-09' }, false],
  ['2027-02-15', { periodicity: 'quarter', quarter: '1', month: '10', repeatTo: '2027-04-10' }, true],
  ['2027-02-15', { periodicity: 'quarter', quarter: '3', month: '10', repeatTo: '2027-03-10' }, true],
])('on %s the plan %o has a payment: %s', (today, own, expected) => {
  expect(hasPayment({ ...plan, ...own }, new Date(`${today}T15:00`))).toBe(expected);
});
