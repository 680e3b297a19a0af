import assert from 'node:assert/strict';
import { test } from 'node:test';
import { confirm, testBank } from '../core/testing.ts';

const [savings, dollars] = ['1010', '1012'];
const path = 'rest/personal/document/create/selfconv';

test('an exchange moves what its quote has told, whichever sum was given', async () => {
  const bank = await testBank();
  try {
    const customer = bank.customer();
    for (const [accId, corrAccId, currCode, exchangeAmount, debit, credit] of [
      [savings, dollars, '810', '1500', 1500, 18.87],
      [savings, dollars, '840', '20', 1589, 20],
      [dollars, savings, '840', '100', 100, 7790],
    ]) {
      const balances = async () => (await bank.door('balances'))['demo'];
      const before = await balances();
      const order = { accId, corrAccId, currCode, exchangeAmount, agreeRules: true };
      const { id, docType } = await customer.ask<{ id: string; docType: string }>('POST', path, order);
      assert.equal(docType, 'doc_pay_selfconv');
      await confirm(bank, customer, id);
      const after = await balances();
      const moved = [accId, corrAccId].map((one) => Number((after[one] - before[one]).toFixed(2)));
      assert.deepEqual(moved, [-debit, credit]);
    }
  } finally {
    await bank.close();
  }
});
