import assert from 'node:assert/strict';
import { test } from 'node:test';
import { confirm, testBank } from '../core/testing.ts';

interface Step {
  result: string;
  document: { entry: { key: string; value: string }[] };
}

test('the last step changes its document until that is paid, and money leaves as it was told', async () => {
  const bank = await testBank();
  try {
    const customer = bank.customer();
    const values = { ACC_ID: '1001', ACCOUNT: '5512807', AMOUNT: '2000' };
    const pay = async (more: object): Promise<Record<string, string>> => {
      const path = 'rest/personal/payment_services/process_pay?target_id=201&action=pay';
      const { result, document } = await customer.ask<Step>('POST', path, { ...values, ...more });
      assert.equal(result, 'CONFIRMATION');
      return Object.fromEntries(document.entry.map(({ key, value }) => [key, value]));
    };
    const before = await bank.door('balances');
    const { ID } = await pay({});
    const changed = await pay({ ID, AMOUNT: '3000' });
    assert.deepEqual([changed['ID'], changed['COMISSION_AMOUNT'], changed['AMOUNT_ALL']], [ID, '30.00', '3030.00']);
    await confirm(bank, customer, ID);
    await assert.rejects(pay({ ID }), /нельзя изменить/);
    const now = await bank.door('balances');
    assert.equal((before.demo['1001'] - now.demo['1001']).toFixed(2), '3030.00');
  } finally {
    await bank.close();
  }
});
