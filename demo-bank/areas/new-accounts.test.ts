import assert from 'node:assert/strict';
import { test } from 'node:test';
import { confirm, testBank } from '../core/testing.ts';

const path = 'rest/personal/request/process/request_open_acc';

interface AccountType {
  id: number;
  currCode: string;
}

interface Account {
  id: string;
  number: string;
  currencyCode: string;
  balance: string;
}

test('an account of each type can be opened, and then stands among the products', async () => {
  const bank = await testBank();
  try {
    const customer = bank.customer();
    const types = await customer.ask<AccountType[]>('GET', 'public/json?service=prog_acc');
    for (const { id: progContrId, currCode } of types) {
      const created = await customer.ask<{ id: string }>('POST', path, { progContrId, agreeRules: true });
      const accounts = async () =>
        (await customer.ask<{ accounts: Account[] }>('GET', 'rest/personal/product')).accounts;
      const count = (await accounts()).length;
      await confirm(bank, customer, created.id);
      const opened = (await accounts()).at(-1)!;
      assert.deepEqual(
        [(await accounts()).length, opened.currencyCode, opened.number.slice(5, 8), opened.balance],
        [count + 1, currCode, currCode, '0.00'],
      );
    }
  } finally {
    await bank.close();
  }
});
