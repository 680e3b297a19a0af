/*
 * Checks transfers between own accounts and to other customers through the bank's HTTP interface,
 * against a fresh test bank in each test. The usual path is to read balances, post an order, pass
 * its id to `confirm` and read the balances again. Other tests look at forms, fees and templates,
 * where no document is confirmed. The bank is closed in `finally`, so a failed assertion doesn't
 * leave it running.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { confirm, testBank } from '../core/testing.ts';

/**
 * Product ids of the customer that `bank.customer()` gives by default.
 */
const [salary, savings, credit, dollars] = ['1001', '1010', '1004', '1012'];

/**
 * One transfer and its effect. `payAmount` is the sum to debit and `amount` the sum to credit;
 * with different currencies a case gives just one of them, and the bank has to work out the other.
 */
interface Case {
  name: string;
  body: { accId: string; corrAccId: string; payAmount?: string; amount?: string; currCode?: string };
  /** How the balances of `accId` and `corrAccId` change. */
  moved: [from: number, to: number];
}

/**
 * The dollar cases show how conversion is cut. 1589 rubles for 20 dollars means 79.45 a dollar; at
 * that rate 1500 rubles make 18.8798, and the expected 18.87 drops the fraction of a cent instead
 * of rounding up. For the credit card, 3.9 per cent of 1000 is 39, added to the debit alone.
 */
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
      // Asks for the product list again at each call and flattens its groups, as the two accounts
      // may sit in different ones. The result follows the order of `moved`: debited account first,
      // credited second.
      const balances = async () => {
        const answer = await customer.ask<Record<string, { id: string; balance: string }[]>>(
          'GET',
          'rest/personal/product',
        );
        const all = Object.values(answer).flat();
        return [body.accId, body.corrAccId].map((id) => Number(all.find((product) => product.id === id)!.balance));
      };
      // Has to be read ahead of the order, since only differences are compared and not absolute
      // balances.
      const before = await balances();
      const { id } = await customer.ask<{ id: string }>('POST', 'rest/personal/document/create/selffree', body);
      await confirm(bank, customer, id);
      // Subtracting balances as floating-point numbers can leave tiny remainders that `deepEqual`
      // would reject, so the difference is rounded to kopecks or cents.
      const changes = (await balances()).map((balance, index) => Number((balance - before[index]).toFixed(2)));
      assert.deepEqual(changes, moved);
    } finally {
      await bank.close();
    }
  });
}

test('a deposit takes and gives money unless it says otherwise', async () => {
  const bank = await testBank();
  try {
    // Each row is checked on both sides of the form: the deposit of "second" must be offered as
    // source and as target, that of "demo" as neither.
    for (const [login, deposit, isOffered] of [
      ['second', '2030', true],
      ['demo', '1030', false],
    ] as const) {
      // An empty order is answered with the form's product lists.
      const form = await bank
        .customer(login)
        .ask<Record<string, { deposits?: object }>>('POST', 'rest/personal/document/create/selffree', {});
      for (const side of ['accIdProducts', 'corrAccIdProducts']) {
        // A side without deposits counts as an empty list. The quotes around the id make it match
        // as a whole, so a longer id beginning with the same digits isn't taken for it.
        assert.equal(JSON.stringify(form[side].deposits ?? []).includes(`"id":"${deposit}"`), isOffered);
      }
    }
  } finally {
    await bank.close();
  }
});

test('one endpoint tells what a form needs and what an order costs, and rewrites templates', async () => {
  const bank = await testBank();
  try {
    const customer = bank.customer();
    const path = 'rest/personal/document/create/selffree';
    // Changes the setting before the form is asked for, to prove that the form reports the changed
    // value.
    await bank.door('settings', { 'AGREE_RULES/ENABLED': '1' });
    const { docSettings } = await customer.ask<{ docSettings: object[] }>('POST', `${path}?mode=products`, {});
    assert.deepEqual(docSettings[0], { name: 'AGREE_RULES/ENABLED', value: '1' });

    const order = { accId: credit, corrAccId: salary, payAmount: '1000' };
    // 3.9 per cent of 1000 is 39.00; the fee is told without creating a document.
    assert.deepEqual(await customer.ask('POST', `${path}?mode=commission`, order), { amount: '39.00' });

    await customer.ask('POST', path, { ...order, id: '706' });
    const template = await customer.ask<object>('GET', 'rest/personal/template/get_by_id?template_id=706');
    // Laying the order over the template must change nothing, which proves that the template
    // already holds the new values. The two sums are given again because the template keeps them
    // with two decimals, and `amount` although the order had only `payAmount`.
    assert.deepEqual({ ...template, ...order, amount: '1000.00', payAmount: '1000.00' }, template);
    await assert.rejects(customer.ask('POST', path, { ...order, id: '701' }), /другого платежа/);
    // Neither asking for the form and the fee nor rewriting a template may leave a document
    // behind.
    assert.equal((await bank.door('documents')).length, 0);
  } finally {
    await bank.close();
  }
});

test('rubles sent to another customer of the bank arrive, with the fee that was told', async () => {
  const bank = await testBank();
  try {
    const customer = bank.customer();
    const path = 'rest/personal/document/create/pay_transfer_rur';
    const { accounts } = await bank
      .customer('second')
      .ask<{ accounts: { number: string }[] }>('GET', 'rest/personal/product');
    const before = await bank.door('balances');
    const order = { accId: salary, amount: '1000', corrType: 'FL' };
    // Three ways to name the receiver: by account number, by phone, and by bank code with account
    // number.
    for (const to of [
      { corrDirection: 2, corrAccNumber: accounts[0].number },
      { corrDirection: 4, corrPhone: '70124307715' },
      { corrDirection: 1, corrBankBik: '040000417', corrAccNumber: '40817810500000307720' },
    ]) {
      const { id } = await customer.ask<{ id: string }>('POST', path, { ...order, ...to });
      await confirm(bank, customer, id);
    }
    const now = await bank.door('balances');
    // Three transfers of 1000 and 30.00 in fees altogether.
    assert.equal((before.demo[salary] - now.demo[salary]).toFixed(2), '3030.00');
    // Just one of the three transfers lands on this account.
    assert.equal(now.second['2010'] - before.second['2010'], 1000);
    // A phone that belongs to nobody is refused when the order is posted, before there is anything
    // to confirm.
    await assert.rejects(
      customer.ask('POST', path, { ...order, corrDirection: 4, corrPhone: '70000000000' }),
      /найден/,
    );
  } finally {
    await bank.close();
  }
});
