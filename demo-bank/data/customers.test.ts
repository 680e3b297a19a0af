import assert from 'node:assert/strict';
import { mock, test } from 'node:test';
import { customers } from './customers.ts';
import { balanceAt } from './history.ts';

test('on whatever day the bank starts, no balance in the history is negative', () => {
  for (let day = 0; day < 365; day += 31) {
    mock.timers.enable({ apis: ['Date'], now: new Date(2026, 0, 1 + day, 15) });
    for (const customer of customers()) {
      for (const { id, number, info } of customer.products) {
        const dates = customer.operations.filter(({ productId }) => productId === id).map(({ date }) => date);
        const least = Math.min(...dates.map((date) => balanceAt(customer, number, date)));
        assert.ok(least >= 0, `${info} had ${least} kopecks, seen from ${new Date().toDateString()}`);
      }
    }
    mock.timers.reset();
  }
});
