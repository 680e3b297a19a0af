import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { confirm, testBank, type TestBank } from '../core/testing.ts';

const salary = '1001';
let bank: TestBank;
before(async () => (bank = await testBank()));
after(() => bank.close());

interface Doc {
  id: string;
  status: string;
}
const read = async (customer: ReturnType<TestBank['customer']>, docType: string, id: string): Promise<Doc> => {
  const path = `rest/personal/document/byid?doc_module=tarnisfl&doc_type=${docType}&doc_ids=${id}`;
  return (await customer.ask<Record<string, Doc>>('GET', path))[docType];
};
const balance = async (customer: ReturnType<TestBank['customer']>): Promise<number> => {
  const { card } = await customer.ask<{ card: { id: string; balance: string }[] }>('GET', 'rest/personal/card');
  return Number(card.find(({ id }) => id === salary)!.balance);
};

test('a transfer by phone number is on its way for two reads of its status, and is paid once', async () => {
  const customer = bank.customer();
  const before = await balance(customer);
  const transfer = { accId: salary, amount: '1500.50', corrPhone: '70125554018' };
  const path = 'rest/personal/sbp/document/create/transferbyphone';
  const { id, docType } = await customer.ask<{ id: string; docType: string }>('POST', path, transfer);
  await confirm(bank, customer, id);
  const seen: string[] = [];
  for (let look = 0; look < 3; look++) seen.push((await read(customer, docType, id)).status);
  assert.deepEqual(seen, ['for_send_sbp', 'send_sbp', 'end']);
  assert.equal((await balance(customer)).toFixed(2), (before - 1500.5).toFixed(2));
});

test('a code without a sum takes the payer’s, one with a sum keeps its own', async () => {
  const customer = bank.customer();
  for (const [shop, amount] of [
    ['KOFE', '250.00'],
    ['KNIGI', '1290.00'],
  ]) {
    const link = btoa(`https://qr.sbp.example/${shop}`);
    const { docs } = await customer.ask<{ docs: Doc }>('POST', 'rest/personal/qr/base64', link as unknown as object);
    const payment = { id: docs.id, accId: salary, amount: '250.00' };
    const path = 'rest/personal/sbp/transferbyqrcode/update';
    // He has changed his mind before the code.
    await customer.ask('POST', path, { ...payment, amount: '500.00' });
    const { id } = await customer.ask<{ id: string }>('POST', path, payment);
    assert.equal(id, docs.id);
    const before = await balance(customer);
    await confirm(bank, customer, id);
    assert.equal((before - (await balance(customer))).toFixed(2), amount);
  }
});

test('a request for money is answered once', async () => {
  const customer = bank.customer();
  const path = 'rest/personal/sbp/doc_sbp_transfer_pull';
  assert.equal((await read(customer, 'doc_sbp_transfer_pull', '9000001')).status, 'wait_confirm');
  await customer.ask('PUT', `${path}/9000001/cancel`);
  await assert.rejects(customer.ask('POST', `${path}/confirm`, { id: '9000001', accId: salary }), /уже обработан/);
});
