/*
 * Serves the customer's details, the registration of a device PIN and the change of password. A
 * PIN takes three calls: a salt is issued for the device, the salted hash arrives and waits with
 * its confirmation, and a right code adds the device to the customer's list. `salts` and `waiting`
 * carry the state between these calls, both keyed by device id. PINs and passwords reach these
 * handlers as hashes.
 */
import { randomUUID } from 'node:crypto';
import { Refusal, type Area, type Confirmation } from '../core/area.ts';
import type { Customer, Device, Secret } from '../core/customer.ts';

/**
 * Used when the bank has no `PIN/LENGTH` setting.
 */
const PIN_LENGTH = 4;

/** Signing in: the customer, the device PIN, the password. */
export const signin: Area = (bank) => {
  /** PINs that wait for their SMS code, by the phone they belong to. */
  const waiting = new Map<string, { customer: Customer; device: Device; confirmation: Confirmation }>();
  // The latest salt issued to each device id. Asking again replaces it, and a hash made with the
  // earlier salt would then be stored beside the wrong one and not match its PIN.
  const salts = new Map<string, string>();

  bank.get('rest/personal/client_info', ({ customer }) => {
    const { phone } = customer.person;
    // `phone` loses its first character, so 70124307715 is told as 0124307715, while
    // `unmaskedPhone` keeps it whole. Both must come after the spread to take effect.
    const record = {
      ...customer.person,
      phone: phone.slice(1),
      unmaskedPhone: phone,
      sbpGisAccept: String(customer.sbpGisAccept),
    };
    return Response.json(record, { headers: { passwordexpired: String(customer.passwordExpired) } });
  });

  bank.get('rest/personal/pin/auth', () => ({}));

  bank.get('rest/personal/pin/request_parameters', ({ query }) => {
    const salt = randomUUID().slice(0, 8);
    salts.set(query['device_id'], salt);
    return { length: String(bank.given['PIN/LENGTH'] ?? PIN_LENGTH), salt, hashAlgorithm: 'md5' };
  });

  const register = ({ customer, device }: { customer: Customer; device: Device }) => {
    const { devices } = customer;
    // Changes the array in place, so other holders of it see the new device. An earlier entry with
    // the same id goes, and its `sysuser` with it. The filtered list is computed before `splice`
    // empties the array.
    devices.splice(0, devices.length, ...devices.filter(({ id }) => id !== device.id), device);
    return device.sysuser;
  };

  bank.put('rest/personal/pin/register/v2', ({ customer, query, headers }) => {
    const { device_id: id, salted_pin: hash } = query;
    const salt = salts.get(id);
    if (!salt || !hash) throw new Refusal('Нет параметров ПИН-кода');
    // A User-Agent that names none of these, or is absent, makes the device a browser.
    const [model] = /iPhone|iPad|Android/.exec(headers.get('User-Agent') ?? '') ?? ['Браузер'];
    const device: Device = {
      id,
      name: model,
      sysuser: randomUUID(),
      pin: { hashAlg: 'md5', salt, hash },
      lastLogin: bank.now(),
      wrong: 0,
    };
    const confirmation = bank.confirmation(customer.person.phone, 'вход по коду доступа');
    // When no confirmation is required the device is registered immediately; otherwise `sysuser`
    // stays undefined in the answer until the code has been checked.
    const sysuser = confirmation.data.type === 'NONE' ? register({ customer, device }) : undefined;
    waiting.set(id, { customer, device, confirmation });
    return { docId: confirmation.id, confirmData: { ...confirmation.data, sysuser } };
  });

  bank.put('rest/personal/pin/confirm/v3', ({ customer, body }) => {
    const { deviceId, docId, result } = body();
    const pin = waiting.get(deviceId);
    // The document must belong to the latest registration from this device and to the same
    // customer. An unknown device gives undefined, which fails the first comparison, so `pin` is
    // present below.
    if (pin?.customer !== customer || pin.confirmation.id !== docId)
      throw new Refusal('ПИН-код не ожидает подтверждения');
    const answer = pin.confirmation.check(result);
    // A wrong code returns the answer of `check` as it is and leaves the entry waiting for another
    // try.
    return answer.success === 'true' ? { ...answer, sysuser: register(pin) } : answer;
  });

  bank.post('rest/personal/userlogindata/passwd/change/v2', ({ customer, body }) => {
    const { oldHashedPassword, newHashAlg, newHashedPassword, newSalt } = body();
    const { password, oldPasswords } = customer;
    // Without a new hash this is a question, not a change: the answer gives the password rules and
    // the algorithm and salt with which the current password has to be hashed.
    if (!newHashedPassword) {
      return {
        passwordMinLength: '8',
        usePasswordDifferentRegister: 'true',
        usePasswordDigits: 'true',
        usePasswordSpecChar: 'false',
        usePasswordDifferentLanguage: 'false',
        passwordAllowedSymbols: '',
        passwdHistoryData: [...oldPasswords, password].map(({ hashAlg, salt, hash }) => ({
          hashAlg,
          salt,
          hashedPassword: hash,
        })),
        hashPasswordAlg: password.hashAlg,
        saltPassword: password.salt,
      };
    }
    // Compares hashes, so the client must have used the current salt.
    if (oldHashedPassword !== password.hash) throw new Refusal('Неверный текущий пароль', { errorCode: '1018' });
    // The old password joins the history before its place is taken.
    oldPasswords.push(password);
    customer.password = { hashAlg: newHashAlg as Secret['hashAlg'], salt: newSalt, hash: newHashedPassword };
    customer.passwordExpired = false;
    return {};
  });
};
