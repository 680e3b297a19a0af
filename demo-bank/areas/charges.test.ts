import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { confirm, testBank, type TestBank } from '../core/testing.ts';

const salary = '1001';
const gis = 'rest/personal/gis_gmp';
let bank: TestBank;
let customer: ReturnType<TestBank['customer']>;
before(async () => {
  bank = await testBank();
  customer = bank.customer();
});
after(() => bank.close());

interface Item {
  docId?: string;
  invoiceIdentifier?: string;
  error?: unknown;
}
/** What is left to pay of the customer's charges. */
const offered = async (): Promise<Record<string, string>> => {
  const { docs } = await customer.ask<{ docs: Record<string, string>[] }>('GET', `${gis}/invoices`);
  return Object.fromEntries(docs.map(({ invoiceIdentifier, amount }) => [invoiceIdentifier, amount]));
};
const balance = async (): Promise<number> => Math.round((await bank.door('balances')).demo[salary] * 100);
const look = async (docType: string, id: string): Promise<Record<string, string>> => {
  const path = `rest/personal/document/visual/byid?doc_module=tarnisfl&doc_type=${docType}&doc_ids=${id}`;
  return Object.values(await customer.ask<Record<string, Record<string, string>>>('GET', path))[0];
};

test('a charge is paid with the commission that was told, and leaves the list unless the payment is declined', async () => {
  const payment = { accId: salary, invoiceIdentifier: 'GIS-5001', amount: 375, agreeRules: true };
  const { amount } = await customer.ask<{ amount: string }>('POST', `${gis}/invoice?mode=commission`, {
    accId: salary,
    id: '5001',
    amount: 375,
  });
  for (const OUTCOME of ['decline', 'end']) {
    await bank.door('settings', { OUTCOME });
    const { id } = await customer.ask<{ id: string }>('POST', `${gis}/invoice`, payment);
    assert.equal((await offered())['GIS-5001'], '375.00');
    const before = await balance();
    await confirm(bank, customer, id);
    await look('doc_invoice', id);
    const { status, amountAll } = await look('doc_invoice', id);
    assert.equal(status, OUTCOME);
    const isPaid = OUTCOME === 'end';
    assert.equal(before - (await balance()), isPaid ? 37_500 + Number(amount) * 100 : 0);
    assert.equal(Number(amountAll), 375 + Number(amount));
    assert.equal((await offered())['GIS-5001'], isPaid ? undefined : '375.00');
  }
  // The bank accepts a second payment of a charge, so that journeys notice when the app pays twice.
  assert.ok((await customer.ask<{ id?: string }>('POST', `${gis}/invoice`, payment)).id);
});

test('of a charge that is paid in part the rest stays open', async () => {
  const payment = { accId: salary, invoiceIdentifier: 'GIS-5006', amount: 100, agreeRules: true };
  const { id } = await customer.ask<{ id: string }>('POST', `${gis}/invoice`, payment);
  await confirm(bank, customer, id);
  assert.equal((await offered())['GIS-5006'], '1160.00');
});

test('of several charges fast payments refuse some, each in its own words', async () => {
  const names = ['GIS-5002', 'GIS-5003', 'GIS-5007', 'GIS-5005'];
  const order = names.map((invoiceIdentifier) => ({ accId: salary, invoiceIdentifier, agreeRules: false }));
  const path = `${gis}/document/create/doc_invoice_sbp`;
  const { invoices } = await customer.ask<{ invoices: Item[] }>('POST', path, order);
  assert.deepEqual(
    invoices.map(({ docId, error }) => (docId ? 'taken' : typeof error)),
    ['taken', 'string', 'object', 'taken'],
  );
  const [tax, toll] = [invoices[0].docId!, invoices[3].docId!];
  for (const id of [tax, toll]) await confirm(bank, customer, id);
  const states = [];
  for (let looks = 0; looks < 4; looks++) states.push((await look('doc_invoice_sbp', toll)).status);
  assert.deepEqual(states, ['for_send_sbp', 'send_sbp', 'gis_notify', 'end']);
});

test('a number finds nothing, one charge or several', async () => {
  const find = async (uin: string): Promise<unknown> =>
    (await customer.ask<{ docs?: object }>('GET', `${gis}/getchargers?uin=${uin}`)).docs;
  assert.equal(await find('00000000000000000000'), undefined);
  const fine = (await find('18810078250001190417')) as { amount: string; id?: string };
  assert.deepEqual([fine.amount, fine.id], ['2000.00', undefined]);
  assert.equal(((await find('1881007825000530100000017')) as object[]).length, 2);
});

test('a scanned code is paid by its own document, whose sum the payer only sets where it is open', async () => {
  for (const [code, amount] of [
    ['BILET', '450.00'],
    ['POMOSCH', '77.00'],
  ]) {
    const text = btoa(`https://qr.gov.example/${code}`);
    const { docs } = await customer.ask<{ docs: { id: string; docType: string } }>(
      'POST',
      'rest/personal/qr/base64',
      text,
    );
    const payment = { id: docs.id, accId: salary, amount: 77 };
    const { id } = await customer.ask<{ id: string }>('POST', 'rest/personal/sbp/invoice_by_qrcode/update', payment);
    assert.equal(id, docs.id);
    await confirm(bank, customer, id);
    assert.equal((await look(docs.docType, id))['amount'], amount);
  }
});
