import assert from 'node:assert/strict';
import { afterEach, beforeEach, test } from 'node:test';
import { setTimeout as wait } from 'node:timers/promises';
import type { Area } from './area.ts';
import { Client } from './client.ts';
import { testBank, type TestBank } from './testing.ts';

const transfer: Area = (bank) => {
  bank.get('rest/personal/balances', ({ customer }) => [customer.balance('1001'), customer.balance('1010')]);
  bank.post('rest/personal/transfer', ({ create, body }) => create('transfer', body()));
  bank.get('rest/personal/document/:id', ({ customer, params }) => bank.record(bank.look(params['id'], customer)));
  const [demo] = bank.customers;
  bank.receive('77', 'transfer', demo, { amount: 100 }, { status: 'end', created: new Date(2026, 2, 5) });
  bank.receive('78', 'transfer', demo, { amount: 100 }, { status: 'new' });
  const incoming = { status: 'decline', model: 'sbpIncomingTransferDocument' };
  bank.receive('79', 'incoming_transfer_sbp', demo, { senderPam: 'Анна О.' }, incoming);
  bank.document('transfer', {
    name: 'Перевод',
    execute: ({ body: { amount } }, customer) => {
      customer.spend('1001', amount, { details: 'Перевод', commission: 150 });
      customer.receive('1010', amount, { details: 'Перевод' });
    },
  });
};

interface Answer {
  success: string;
  leftAttempts: string;
  message?: string;
}

let bank: TestBank;
let customer: Client;

beforeEach(async () => {
  bank = await testBank([transfer]);
  customer = bank.customer();
});
afterEach(() => bank.close());

const balances = () => customer.ask<number[]>('GET', 'rest/personal/balances');
const order = (amount: number) => customer.ask<{ id: string }>('POST', 'rest/personal/transfer', { amount });
const begin = (id: string) => customer.ask('GET', `rest/personal/document/confirmation/request?doc_id=${id}`);
const confirm = (docId: string, result: string) =>
  customer.ask<Answer>('PUT', 'rest/personal/document/confirmation/check/v2', { type: 'NOTIFY', docId, result });

test('a signed request is answered, a wrongly signed one refused', async () => {
  assert.equal((await balances()).length, 2);
  const stranger = bank.customer('demo', 'Demo2025!');
  const refused = await stranger.send('GET', 'rest/personal/balances');
  assert.equal(refused.status, 401);
  assert.equal((await refused.json()).errorCode, 1010);
});

test('a signature holds for its own address and password only', async () => {
  const header = await customer.sign('GET', 'rest/personal/balances');
  const ask = (path: string) => fetch(`${bank.url}/api/${path}`, { headers: { Authorization: header } });
  assert.equal((await ask('rest/personal/balances')).status, 200);
  assert.equal((await ask('rest/personal/balances?all=true')).status, 401);
});

test('wrong passwords bring a captcha, then close the sign-in', async () => {
  await bank.door('settings', { captcha: '12345' });
  const attempt = async (password: string, captcha?: string) => {
    const who = `username="demo"${captcha ? `, captcha="${captcha}"` : ''}`;
    const answer = await new Client(bank.url, who, password).send('GET', 'rest/personal/balances');
    return answer.headers.get('WWW-Authenticate') ?? '';
  };
  assert.doesNotMatch(await attempt('wrong'), /captcha=/);
  assert.match(await attempt('wrong'), /captcha="\/rest\/public\/captcha\/.+\.png"/);
  assert.match(await attempt('Demo2026!', '54321'), /captcha=/);
  assert.equal(await attempt('Demo2026!', '12345'), '');
  for (let again = 0; again < 4; again++) await attempt('wrong', '12345');
  assert.match(await attempt('wrong', '12345'), /unblockTime="[^,"]+"/);
  assert.match(await attempt('Demo2026!'), /unblockTime=/);
});

test('money moves at the confirmation, once, and by exactly the amount and its commission', async () => {
  const [from, to] = await balances();
  const { id } = await order(123_45);
  await begin(id);
  assert.deepEqual(await balances(), [from, to]);

  const refused = await confirm(id, 'wrong');
  assert.deepEqual([refused.success, refused.leftAttempts], ['false', '2']);
  assert.equal((await confirm(id, await bank.code())).success, 'true');
  assert.equal((await confirm(id, await bank.code())).success, 'true');
  assert.deepEqual(await balances(), [from - 123_45 - 150, to + 123_45]);

  const states = [];
  for (let reading = 0; reading < 3; reading++) {
    states.push((await customer.ask<{ status: string }>('GET', `rest/personal/document/${id}`)).status);
  }
  assert.deepEqual(states, ['for_send', 'end', 'end']);
});

test('how documents end can be said beforehand', async () => {
  const [from, to] = await balances();
  const looks = async (OUTCOME: string) => {
    await bank.door('settings', { OUTCOME });
    const { id } = await order(100);
    await begin(id);
    assert.equal((await confirm(id, await bank.code())).success, 'true');
    const seen = [];
    for (let look = 0; look < 3; look++) {
      const path = `rest/personal/document/${id}`;
      const { status, declineInfo } = await customer.ask<{ status: string; declineInfo?: string }>('GET', path);
      seen.push(declineInfo ? [status, declineInfo] : status);
    }
    return seen;
  };
  const declined = ['decline', 'Банк отказал в операции'];
  assert.deepEqual(await looks('decline'), ['for_send', declined, declined]);
  assert.deepEqual(await balances(), [from, to]);
  assert.deepEqual(await looks('wait'), ['for_send', 'for_send', 'for_send']);
  assert.deepEqual(await balances(), [from - 250, to + 100]);
});

test('a document that cannot be executed is refused for good', async () => {
  const { id } = await order(1_000_000_00);
  await begin(id);
  assert.equal((await confirm(id, await bank.code())).message, '3032: Недостаточно средств');
  const [document] = await bank.door('documents');
  assert.deepEqual([document.status, document.confirmed], ['decline', false]);
});

test('the right code counts on the last attempt, and not after it', async () => {
  await bank.door('settings', { attempts: 1 });
  const last = await order(100);
  await begin(last.id);
  assert.deepEqual(await confirm(last.id, await bank.code()), { success: 'true', leftAttempts: '0' });

  const late = await order(100);
  await begin(late.id);
  assert.equal((await confirm(late.id, 'wrong')).leftAttempts, '0');
  assert.equal((await confirm(late.id, await bank.code())).success, 'false');
});

test('under one code only what fails is declined', async () => {
  const pay = async (...amounts: number[]) => {
    const docIds: string[] = [];
    for (const amount of amounts) docIds.push((await order(amount)).id);
    await customer.ask('GET', `rest/personal/document/confirmation/request?docIds=${docIds.join(';')}`);
    const body = { type: 'NOTIFY', docIds, result: await bank.code() };
    const check = () => customer.ask<Answer>('PUT', 'rest/personal/document/confirmation/check/v2', body);
    await check();
    return check(); // the first answer may get lost
  };
  const all = 84_320_17;
  assert.equal((await pay(100, all)).success, 'true');
  const documents = await bank.door('documents');
  assert.deepEqual(
    documents.map(({ confirmed }: { confirmed: boolean }) => confirmed),
    [true, false],
  );
  assert.equal((await pay(all, all)).message, '3032: Недостаточно средств');
});

test('documents that the bank starts with move no money, and are no orders until they are confirmed', async () => {
  const before = await balances();
  const read = (id: string) => customer.ask<Record<string, string>>('GET', `rest/personal/document/${id}`);
  const old = await read('77');
  assert.deepEqual([old['status'], old['docDate'], old['amount']], ['end', '2026-03-05', 100]);
  assert.equal((await read('78'))['status'], 'new');
  assert.deepEqual(await read('79').then(({ senderPam, statusCaption }) => [senderPam, statusCaption]), [
    'Анна О.',
    'Отказан',
  ]);
  assert.deepEqual(await bank.door('documents'), []);

  await begin('78');
  assert.equal((await confirm('78', await bank.code())).success, 'true');
  assert.deepEqual(await balances(), [before[0] - 250, before[1] + 100]);
  assert.equal((await bank.door('documents'))[0].id, '78');
});

test("another customer's products and documents stay his own", async () => {
  const { id } = await order(100);
  const other = bank.customer('second');
  assert.equal((await other.send('GET', `rest/personal/document/${id}`)).status, 404);
  assert.equal((await other.send('GET', 'rest/personal/balances')).status, 400);
});

test('faults hit the next requests: an answer of their own, a lost answer, a lost request', async () => {
  await bank.door('faults', { path: 'rest/personal/balances', times: 2, status: 502 });
  const statuses = [];
  for (let time = 0; time < 3; time++) statuses.push((await customer.send('GET', 'rest/personal/balances')).status);
  assert.deepEqual(statuses, [502, 502, 200]);

  await bank.door('faults', { method: 'post', path: 'rest/personal/transfer', drop: 'before' });
  await assert.rejects(order(100));
  assert.equal((await bank.door('documents')).length, 0);
  await bank.door('faults', { path: 'rest/personal/transfer', drop: 'after' });
  await assert.rejects(order(100));
  assert.equal((await bank.door('documents')).length, 1);
});

test("a gateway's page comes in place of the answer, and the bank knows nothing of it", async () => {
  const path = 'rest/personal/transfer';
  for (const status of [undefined, 401]) {
    await bank.door('faults', { path, page: true, status });
    const answer = await customer.send('POST', path, { amount: 100 });
    assert.equal(answer.status, status ?? 200);
    assert.match(await answer.text(), /^<!DOCTYPE html>/);
  }
  assert.equal((await bank.door('documents')).length, 0);
});

test('the bank does its work when the connection has long been lost', async () => {
  const { id } = await order(100);
  await begin(id);
  const code = await bank.code();
  await bank.door('faults', { path: 'rest/personal/document/confirmation/check', late: 300 });
  await assert.rejects(confirm(id, code));
  const confirmed = async () => (await bank.door('documents'))[0].confirmed;
  assert.equal(await confirmed(), false);
  for (let look = 0; look < 100 && !(await confirmed()); look++) await wait(50);
  assert.equal(await confirmed(), true);
});
