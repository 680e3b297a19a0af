import assert from 'node:assert/strict';
import { test } from 'node:test';
import { testBank } from '../core/testing.ts';

test('a transfer within the bank is refused when nobody would get the money', async () => {
  const bank = await testBank();
  try {
    const path = 'rest/personal/kelvard/document/create/pay_transfer_curr';
    const order = (payee: object) =>
      bank.customer().ask('POST', path, { accId: '1012', corrDirection: 2, payAmount: '5', ...payee });
    await assert.rejects(order({}), /Укажите счёт получателя/);
    await assert.rejects(order({ corrAccNumber: '1'.repeat(20) }), /Получатель не найден/);
  } finally {
    await bank.close();
  }
});
