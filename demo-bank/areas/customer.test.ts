import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Device } from '../core/customer.ts';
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

test('the device used last stands first, and a removed one gets no pushes any more', async () => {
  const customer = bank.customer();
  const pushed = async () => {
    const path = 'rest/personal/notify/xmpp/check_device?device_id=another';
    return (await customer.ask<{ device_name?: string }>('GET', path)).device_name;
  };
  await bank.door('phones', { login: 'demo', name: 'В руке', pin: '2749' });
  const { deviceList } = await customer.ask<{ deviceList: Device[] }>('GET', 'rest/personal/pin/devices');
  const [inHand, tablet] = deviceList;
  assert.deepEqual([inHand.name, await pushed()], ['В руке', tablet.name]);
  await customer.send('DELETE', `rest/personal/pin/device/remove/${tablet.id}`);
  assert.equal(await pushed(), undefined);
});
