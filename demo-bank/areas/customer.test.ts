import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { testBank, type TestBank } from '../core/testing.ts';
import { payees } from '../data/payees.ts';

let bank: TestBank;
before(async () => void (bank = await testBank()));
after(() => bank.close());

test('an entrepreneur is found with the parts of his name, which the form asks for one by one', async () => {
  const { account } = payees.find(({ kind }) => kind === 'ip')!;
  const path = `rest/personal/corr_info/search?account_number=${account}`;
  const { corrFirstname, corrSecondname, corrLastname } = await bank
    .customer()
    .ask<Record<string, string>>('GET', path);
  assert.deepEqual([corrFirstname, corrSecondname, corrLastname], ['Верхнеозёрская', 'Надежда', 'Сергеевна']);
});
