import assert from 'node:assert/strict';
import { test } from 'node:test';
import { confirm, testBank } from '../core/testing.ts';

const [salary, savings, credit, dollars] = ['1001', '1010', '1004', '1012'];

interface Case {
  name: string;
  body: { accId: string; corrAccId: string; payAmount?: string; amount?: string; currCode?: string };
  /** How the balances of `accId` and `corrAccId` change. */
  moved: [from: number, to: number];
}

const cases: Case[] = [
  {
    name: 'rubles to rubles',
    body: { accId: salary, corrAccId: savings, payAmount: '1500.10', amount: '1500.10' },
    moved: [-1500.1, 1500.1],
  },
  {
    name: 'what is debited in rubles, to dollars',
    body: { accId: salary, corrAccId: dollars, payAmount: '1500', currCode: '810' },
    moved: [-1500, 18.87],
  },
  {
    name: 'what arrives in dollars, from rubles',
    body: { accId: salary, corrAccId: dollars, amount: '20', currCode: '840' },
    moved: [-1589, 20],
  },
  {
    name: 'from a credit card, with its commission',
    body: { accId: credit, corrAccId: salary, payAmount: '1000', amount: '1000' },
    moved: [-1039, 1000],
  },
];

for (const { name, body, moved } of cases) {
  test(`own accounts: ${name}`, async () => {
    const bank = await testBank();
    try {
      const customer = bank.customer();
      const balances = async () => {
        const answer = await customer.ask<Record<string, { id: string; balance: string }[]>>(
          'GET',
          'rest/personal/product',
        );
        const all = Object.values(answer).flat();
        return [body.accId, body.corrAccId].map((id) => Number(all.find((product) => product.id === id)!.balance));
      };
      const before = await balances();
      const { id } = await customer.ask<{ id: string }>('POST', 'rest/personal/document/create/selffree', body);
      await confirm(bank, customer, id);
      const changes = (await balances()).map((balance, index) => Number((balance - before[index]).toFixed(2)));
      assert.deepEqual(changes, moved);
    } finally {
      await bank.close();
    }
  });
}
