import { createHash, randomBytes, randomUUID } from 'node:crypto';
import { Refusal, type Captcha } from './area.ts';
import type { Customer, Device, Secret } from './customer.ts';
import { readable } from './days.ts';

const REALM = 'bank';
const CAPTCHA_AFTER = 2;
const BLOCK_AFTER = 5;
const BLOCK_MINUTES = 5;
const PIN_ATTEMPTS = 3;

const md5 = (text: string) => createHash('md5').update(text).digest('hex');

/** What a sign-in is proved with, and whose it is. Somebody the bank doesn't know has no customer. */
interface Identity {
  key: string;
  secret: Secret;
  customer?: Customer;
  device?: Device;
}

/** Wrong passwords of one login, known or not. */
interface Tries {
  wrong: number;
  /** The one that was missed. */
  secret: Secret;
  captcha?: Captcha & { id: string };
  blockedUntil?: Date;
}

/**
 * Lets signed requests in. The app first sends only who it is and is given a challenge; then it signs every request
 * with a digest of the challenge, the password (or device PIN) and the address.
 */
export class Gate {
  readonly #customers: readonly Customer[];
  /** What each nonce was given for, and whether it has been answered rightly before. */
  readonly #nonces = new Map<string, { key: string; secret: Secret; proved: boolean }>();
  readonly #tries = new Map<string, Tries>();

  readonly #makeCaptcha: () => Captcha;

  constructor(customers: readonly Customer[], makeCaptcha: () => Captcha) {
    this.#customers = customers;
    this.#makeCaptcha = makeCaptcha;
  }

  /** The customer who signed the request, or the answer that asks for a (better) signature. */
  enter(method: string, uri: string, authorization = ''): Customer | Response {
    const [, scheme = 'SP', given = ''] = /^(SPIN|SP) Digest (.*)$/s.exec(authorization) ?? [];
    const values = Object.fromEntries([...given.matchAll(/(\w+)="([^"]*)"/g)].map(([, key, value]) => [key, value]));
    const identity = this.#identify(scheme, values);
    if (scheme === 'SPIN' && !identity.device)
      return this.#challenge(scheme, identity, { deviceIsNotRegistered: 'true' });
    if (!values['response']) return this.#challenge(scheme, identity);

    const nonce = this.#nonces.get(values['nonce']);
    const stale = nonce?.key !== identity.key || (identity.customer && nonce.secret !== identity.secret);
    if (stale) return this.#challenge(scheme, identity, {}, 1001, 'Сеанс завершён');
    if (values['uri'] !== uri) return this.#challenge(scheme, identity, {}, 1002, 'Подписан другой адрес');

    const tries = this.#triesOf(identity);
    if (!nonce.proved) {
      const refused = this.#held(scheme, identity, tries, values['captcha']);
      if (refused) return refused;
    }
    const who = decode(given.slice(0, given.indexOf(', realm=')));
    const ha1 = md5(`${who}:${REALM}:${identity.secret.hash}`);
    const ha2 = md5(`${method}:${uri}`);
    const response = md5(`${ha1}:${values['nonce']}:${values['nc']}:${values['cnonce']}:${values['qop']}:${ha2}`);
    if (response !== values['response'] || !identity.customer) return this.#wrong(scheme, identity, tries);

    nonce.proved = true;
    if (identity.device) Object.assign(identity.device, { wrong: 0, lastLogin: new Date() });
    else this.#tries.delete(identity.key);
    return identity.customer;
  }

  captcha(id: string): Captcha['picture'] {
    for (const { captcha } of this.#tries.values()) if (captcha?.id === id) return captcha.picture;
    throw new Refusal('Картинка устарела', { status: 404 });
  }

  #identify(scheme: string, values: Record<string, string>): Identity {
    const name = decode(values['sysuser'] ?? values['username'] ?? '').toLowerCase();
    const key = [scheme, name, values['deviceid'] && scheme === 'SPIN' ? values['deviceid'] : ''].join(' ');
    for (const customer of this.#customers) {
      const device = customer.devices.find(({ sysuser }) => sysuser === name);
      if (!device && customer.login.toLowerCase() !== name) continue;
      if (scheme === 'SP') return { key, secret: customer.password, customer };
      const own = device ?? customer.devices.find(({ id }) => id === values['deviceid']);
      if (own && own.id === values['deviceid']) return { key, secret: own.pin, customer, device: own };
    }
    // A stranger gets a challenge like everybody, so that nobody learns which logins exist.
    return { key, secret: { hashAlg: 'sha256', salt: md5(name).slice(0, 16), hash: randomUUID() } };
  }

  #triesOf({ key, secret, customer }: Identity): Tries {
    const before = this.#tries.get(key);
    // Who has got a new password since then begins anew.
    const tries = before && (!customer || before.secret === secret) ? before : { wrong: 0, secret };
    this.#tries.set(key, tries);
    return tries;
  }

  /** A blocked login, or one that must read a picture first. */
  #held(scheme: string, identity: Identity, tries: Tries, answer?: string): Response | undefined {
    if (identity.device) return undefined;
    if (tries.blockedUntil && tries.blockedUntil > new Date()) return this.#blocked(scheme, identity, tries);
    if (!tries.captcha || tries.captcha.text === decode(answer ?? '').trim()) return undefined;
    // Without an answer the customer only asks for another picture.
    if (!answer) return this.#challenge(scheme, identity, this.#newCaptcha(tries), 1010, 'Bad captcha');
    return this.#wrong(scheme, identity, tries, 'Bad captcha');
  }

  #wrong(scheme: string, identity: Identity, tries: Tries, errorText = 'Неправильный логин или пароль'): Response {
    const { customer, device } = identity;
    if (customer && device) {
      if (++device.wrong < PIN_ATTEMPTS) return this.#challenge(scheme, identity, {}, 1010, 'Неправильный ПИН-код');
      customer.devices.splice(customer.devices.indexOf(device), 1);
      return this.#challenge(scheme, identity, { deviceIsNotRegistered: 'true' }, 1010, 'Неправильный ПИН-код');
    }
    if (++tries.wrong >= BLOCK_AFTER) {
      tries.wrong = 0;
      tries.blockedUntil = new Date(Date.now() + BLOCK_MINUTES * 60_000);
      return this.#blocked(scheme, identity, tries);
    }
    const more = tries.wrong >= CAPTCHA_AFTER ? this.#newCaptcha(tries) : {};
    return this.#challenge(scheme, identity, more, 1010, errorText);
  }

  #blocked(scheme: string, identity: Identity, tries: Tries): Response {
    delete tries.captcha;
    const time = readable(tries.blockedUntil!);
    return this.#challenge(scheme, identity, { unblockTime: time }, 1005, `Вход закрыт до ${time}`);
  }

  #newCaptcha(tries: Tries): Record<string, string> {
    tries.captcha = { id: randomUUID(), ...this.#makeCaptcha() };
    return { captcha: `/rest/public/captcha/${tries.captcha.id}.png` };
  }

  #challenge(
    scheme: string,
    { key, secret }: Identity,
    more: Record<string, string> = {},
    errorCode = 1000,
    errorText = 'Войдите в приложение',
  ): Response {
    const nonce = randomBytes(16).toString('hex');
    this.#nonces.set(nonce, { key, secret, proved: false });
    const salt = Buffer.from(secret.salt).toString('base64');
    const values = { realm: REALM, nonce, qop: 'auth', salt, hashalg: secret.hashAlg, ...more };
    const header = Object.entries(values).map(([name, value]) => `${name}="${value}"`);
    return Response.json(
      { errorCode, errorText },
      { status: 401, headers: { 'WWW-Authenticate': `${scheme} Digest ${header.join(', ')}` } },
    );
  }
}

/** The app's own way of reading percent signs: only Russian letters and codes that begin with a digit are decoded. */
function decode(text: string): string {
  const russian = text.replace(/%D0%(?:81|[9AB][0-9A-F])|%D1%(?:8[0-9A-F]|91)|%E2%84%96/g, (code) =>
    decodeURIComponent(code),
  );
  try {
    return decodeURIComponent(russian.replace(/%(?!\d[0-9A-Fa-f])/g, '%25'));
  } catch {
    return text;
  }
}

export const hashed = (secret: string, salt: string, hashAlg: Secret['hashAlg']): Secret => ({
  hashAlg,
  salt,
  hash: createHash(hashAlg).update(`${secret}{${salt}}`).digest('hex'),
});
