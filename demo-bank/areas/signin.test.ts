/*
 * Tests signing in by PIN and changing the password against a test bank that is created before
 * each test and closed after it. `register` goes through the whole registration of a PIN and
 * returns the name that `byPin` then signs in with, so a status of 200 proves that registration
 * and sign-in agree on the hash.
 */
import assert from 'node:assert/strict';
import { createHash } from 'node:crypto';
import { afterEach, beforeEach, test } from 'node:test';
import { Client } from '../core/client.ts';
import { gostDigest } from '../core/gost.ts';
import { testBank, type TestBank } from '../core/testing.ts';

/**
 * Shared by the helpers and the tests, and replaced before each test, so nothing registered in one
 * test is seen in the next.
 */
let bank: TestBank;
beforeEach(async () => (bank = await testBank()));
afterEach(() => bank.close());

const info = 'rest/personal/client_info';

/** Registers a PIN as the app does after a sign-in with the password, and gives the name this phone signs in with. */
async function register(pin: string, confirmation = 'NOTIFY'): Promise<string> {
  // Must precede the registration, which picks its kind of confirmation when it is requested.
  await bank.door('settings', { confirmation });
  const customer = bank.customer();
  // The bank remembers this salt by device id, so the hash below has to use it and the same
  // `device_id` has to follow in the registration.
  const { salt } = await customer.ask<{ salt: string }>('GET', 'rest/personal/pin/request_parameters?device_id=phone');
  const salted = createHash('md5').update(`${pin}{${salt}}`).digest('hex');
  const path = `rest/personal/pin/register/v2?device_id=phone&salted_pin=${salted}`;
  const { docId, confirmData } = await customer.ask<{ docId: string; confirmData: { sysuser: string } }>('PUT', path);
  // Without confirmation the name comes back at once and no code is sent.
  if (confirmation === 'NONE') return confirmData.sysuser;

  let result = await bank.code();
  // Here the code isn't sent as it is: the text to be signed is fetched and digested together with
  // the code, and the digest takes its place.
  if (confirmation === 'NOTIFY_GOST') {
    const query = `doc_module=tarnisfl&lib_id=GOST3411-2012-256&doc_type=doc_free_format&doc_id=${docId}`;
    const signed = await customer.send('GET', `rest/personal/document/signature/gostdata?${query}`);
    result = gostDigest([await signed.text()], result);
  }
  const body = { deviceId: 'phone', type: confirmation, docId, result };
  return (await customer.ask<{ sysuser: string }>('PUT', 'rest/personal/pin/confirm/v3', body)).sysuser;
}

/**
 * Signs in with the registered name and device id in place of a login, and with the PIN as the
 * secret.
 */
const byPin = (sysuser: string, pin: string) =>
  new Client(bank.url, `sysuser="${sysuser}", deviceid="phone"`, pin, 'SPIN').send('GET', info);

for (const confirmation of ['NOTIFY', 'NOTIFY_GOST', 'NONE']) {
  test(`a PIN confirmed by ${confirmation} opens the bank`, async () => {
    const sysuser = await register('2580', confirmation);
    assert.equal((await byPin(sysuser, '2580')).status, 200);
  });
}

test('the third wrong PIN in a row makes the bank forget the phone', async () => {
  const sysuser = await register('2580');
  const refusals = [];
  // The right PIN in third place must reset the count. Without that the fourth attempt would
  // already be the third wrong one, and its refusal would carry the mark.
  for (const pin of ['1111', '1111', '2580', '1111', '1111', '1111']) {
    refusals.push(
      /deviceIsNotRegistered="true"/.test((await byPin(sysuser, pin)).headers.get('WWW-Authenticate') ?? ''),
    );
  }
  assert.deepEqual(refusals, [false, false, false, false, false, true]);
  // Once the phone is forgotten, the right PIN no longer helps either.
  assert.match((await byPin(sysuser, '2580')).headers.get('WWW-Authenticate')!, /deviceIsNotRegistered="true"/);
});

test('a new password takes the place of the old one', async () => {
  const path = 'rest/personal/userlogindata/passwd/change/v2';
  const hash = (password: string, salt: string) => createHash('sha256').update(`${password}{${salt}}`).digest('hex');
  const customer = bank.customer();
  // A request without a new password changes nothing and tells the salt of the current one, needed
  // to hash it for the real change.
  const { saltPassword } = await customer.ask<{ saltPassword: string }>('POST', path, {});
  const change = { newHashAlg: 'sha256', newHashedPassword: hash('Новый2027', 'salt'), newSalt: 'salt' };
  // A wrong current password must be refused and leave the old one valid, which the next request
  // depends on.
  const wrong = await customer.send('POST', path, { oldHashedPassword: hash('Other2026!', saltPassword), ...change });
  assert.equal((await wrong.json()).errorCode, '1018');
  await customer.ask('POST', path, { oldHashedPassword: hash('Demo2026!', saltPassword), ...change });
  // `customer()` without arguments signs in with the initial password, which has to fail now.
  assert.equal((await bank.customer().send('GET', info)).status, 401);
  assert.equal((await bank.customer('demo', 'Новый2027').send('GET', info)).status, 200);
});
