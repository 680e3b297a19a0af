import assert from 'node:assert/strict';
import { test } from 'node:test';
import { confirm, testBank } from '../core/testing.ts';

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

test("a document's display form comes under its key, also after its account was closed", async () => {
  const bank = await testBank();
  try {
    const customer = bank.customer();
    const order = async (path: string, body: object) => {
      const { id } = await customer.ask<{ id: string }>('POST', path, body);
      await confirm(bank, customer, id);
      return id;
    };
    const transfer = { accId: '1011', corrAccId: '1010', payAmount: '10', amount: '10' };
    const id = await order('rest/personal/document/create/selffree', transfer);
    await order('rest/personal/request/process/close_account', { accId: '1011', endAccId: '1010' });
    const visual = (type: string) =>
      customer.ask<object>('GET', `rest/personal/document/visual/byid?doc_type=${type}&doc_ids=${id}`);
    const { selfFreeDocument } = (await visual('doc_pay_selffree')) as { selfFreeDocument: Record<string, string> };
    const { accNumber, amountAll, statusCaption, payAmount } = selfFreeDocument;
    assert.deepEqual(
      [accNumber.slice(-4), amountAll, payAmount, statusCaption],
      ['5526', '10.00', '10.00', 'Отправляется'],
    );
    await assert.rejects(visual('doc_pay_transfer_rur'), /не найден/);
    await assert.rejects(customer.ask('GET', 'rest/personal/document/byid'), /не найден/);
  } finally {
    await bank.close();
  }
});

test('unconfirmed documents and papers of a payer can be deleted, nothing else', async () => {
  const bank = await testBank();
  try {
    const customer = bank.customer();
    const body = { accId: '1001', corrAccId: '1010', payAmount: '10', amount: '10' };
    const create = () => customer.ask<{ id: string }>('POST', 'rest/personal/document/create/selffree', body);
    const [{ id: draft }, { id: paid }] = [await create(), await create()];
    await confirm(bank, customer, paid);
    const remove = async (id: string) => (await customer.send('DELETE', `rest/personal/delete/document/${id}`)).status;
    const answers = [];
    for (const id of [draft, '6002', paid, '1', draft]) answers.push(await remove(id));
    assert.deepEqual(answers, [200, 200, 400, 404, 404]);
    const print = await customer.send('GET', `rest/personal/print/pdf?doc_ids=${paid},${(await create()).id}`);
    assert.match(await print.text(), /^%PDF/);
  } finally {
    await bank.close();
  }
});
