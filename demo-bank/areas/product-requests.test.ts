import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import type { Client } from '../core/client.ts';
import type { Product } from '../core/customer.ts';
import { confirm, testBank, type TestBank } from '../core/testing.ts';

const requests = 'rest/personal/request/process';
const [salary, credit, blocked, savings, current, deposit] = ['1001', '1004', '1006', '1010', '1011', '1031'];

let bank: TestBank;
let customer: Client;
before(async () => (bank = await testBank()));
after(() => bank.close());
beforeEach(async () => {
  await bank.door('reset', {});
  customer = bank.customer();
});

async function products(): Promise<Map<string, Product>> {
  const answer = await customer.ask<Record<string, Product | Product[]>>('GET', 'rest/personal/product');
  const all = Object.values(answer).flat();
  return new Map(all.map((product) => [product.id, product]));
}

async function order(path: string, body: object | string): Promise<void> {
  const { id } = await customer.ask<{ id: string }>('POST', path, body);
  await confirm(bank, customer, id);
}

test('a card is locked and unlocked', async () => {
  await order(`${requests}/lock_card_request`, { accId: salary, reason: 'lost' });
  await order(`${requests}/unlock_card_request`, { accId: blocked, description: 'Нашлась' });
  const now = await products();
  assert.deepEqual([now.get(salary)?.status, now.get(blocked)?.status], ['block', 'new']);
});

for (const [name, path, accId] of [
  ['an account', 'close_account', current],
  ['a deposit', 'close_contr', deposit],
]) {
  test(`the money of ${name} that is closed goes where the customer wants it`, async () => {
    const earlier = await products();
    await order(`${requests}/${path}`, { accId, endAccId: savings });
    const now = await products();
    const balance = (from: Map<string, Product>, id: string) => Number(from.get(id)?.balance);
    assert.equal(now.has(accId), false);
    assert.equal(balance(now, savings), balance(earlier, savings) + balance(earlier, accId));
  });
}

test('no regular payment begins from an account that is closed', async () => {
  const plan = { templateId: '704', triggerType: 'day', hour: '10' };
  const begin = () => customer.ask('POST', 'rest/personal/template/plan/request/v2', plan);
  await begin();
  await order(`${requests}/close_account`, { accId: current, endAccId: savings });
  await assert.rejects(begin(), /Выберите другой/);
});

test('a credit card asks for its minimum payment until that has come, and closes without its limit', async () => {
  const top = (amount: string) =>
    order('rest/personal/document/create/selffree', { accId: savings, corrAccId: credit, payAmount: amount, amount });
  const due = async () => (await products()).get(credit)?.creditInformation?.nextPaymentAmount;
  await top('300.00');
  assert.equal(await due(), '4000.00');
  await top('4000.00');
  assert.equal(await due(), undefined);
  const closing = { accId: credit, endAccId: savings, closeAccCard: true };
  await assert.rejects(order(`${requests}/close_card`, closing), /погасите долг/);
  await top('38700.00');
  await order(`${requests}/close_card`, closing);
  const now = await products();
  assert.deepEqual([now.has(credit), now.get(savings)?.balance], [false, '267000.00']);
});

test('an additional card stands beside its main card', async () => {
  await order(`${requests}/fl_request_open_addit_card`, { mainCardAccId: salary, accId: savings, progCardId: '502' });
  const now = await products();
  const onMain = [...now.values()].filter(({ generalCardNumber }) => generalCardNumber === now.get(salary)?.cardNumber);
  assert.deepEqual(
    onMain.map(({ info }) => info),
    ['Карта «Заречная»', 'Карта «Классика»', 'Детская карта'],
  );
  assert.equal(now.get(savings)?.balance, '309550.00');
});

test('a card gets a PIN of four to six digits', async () => {
  const path = 'rest/personal/request/card/v2/request_change_pin_code';
  await assert.rejects(order(path, btoa('1003:123')));
  await order(path, btoa('1003:1234'));
  assert.equal((await products()).get('1003')?.installedPin, 'true');
});

test('a statement adds up, also where two cards share an account', async () => {
  interface Statement {
    openingBalance: string;
    closingBalance: string;
    transactions: { amount: string }[];
  }
  await order(`${requests}/fl_request_open_addit_card`, { mainCardAccId: salary, accId: savings, progCardId: '502' });
  const all = [...(await products()).values()];
  const cards = all.filter(({ number }) => number === all.find(({ id }) => id === salary)?.number).map(({ id }) => id);
  assert.equal(cards.length, 2);
  for (const accId of cards) {
    await order('rest/personal/document/create/selffree', { accId, corrAccId: savings, payAmount: '160.00' });
  }
  const kopecks = (amount: string) => Math.round(Number(amount) * 100);
  for (const accId of cards) {
    const query = `account_id=${accId}&date_from=20200101&date_to=20990101`;
    const answer = await customer.ask<Statement>('GET', `rest/personal/account/statement/?${query}`);
    const moved = answer.transactions.reduce((sum, { amount }) => sum + kopecks(amount), 0);
    assert.equal(kopecks(answer.openingBalance) + moved, kopecks(answer.closingBalance));
    assert.equal(answer.closingBalance, '84000.17');
  }
});
