import assert from 'node:assert/strict';
import { test } from 'node:test';
import { testBank } from '../core/testing.ts';

test('documents are printed, mailed and held against the limit of their account', async () => {
  const bank = await testBank();
  try {
    const customer = bank.customer();
    const body = { accId: '1001', corrAccId: '1010', payAmount: '10', amount: '10' };
    const { id } = await customer.ask<{ id: string }>('POST', 'rest/personal/document/create/selffree', body);
    const print = await customer.send('GET', `rest/personal/print/pdf?doc_ids=${id}`);
    assert.match(await print.text(), /^%PDF/);
    const mail = { documentId: id, address: 'me@mail.example', format: 'pdf' };
    assert.deepEqual(await customer.ask('POST', 'rest/personal/print_form/send/email', mail), {});
    const payment = { accId: '1001', docType: 'doc_pay_selffree', amount: '10' };
    const limit = await customer.ask<object>('POST', 'rest/personal/request/process/check_limits_acc', payment);
    assert.equal((limit as { currentLimit: string }).currentLimit, '300000.00');
  } finally {
    await bank.close();
  }
});
