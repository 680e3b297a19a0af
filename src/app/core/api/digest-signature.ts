import { hexDigest, withSalt, type DigestName } from '../utils/digests';
import { decodeURIComponentSafe } from '../utils/text';
import type { HttpMethod } from './api.types';
import type { DigestChallenge } from './digest-challenge';

const passwordDigests = new Set(['md5', 'sha256', 'sha512']);

/** Proves that the sender knows the password, here as he typed it. `user` is the customer as the request names him. */
export function sign(
  method: HttpMethod,
  uri: string,
  user: string,
  password: string,
  { realm = '', nonce = '', qop = '', salt, hashalg }: DigestChallenge['params'],
) {
  const cnonce = hexDigest('md5', randomText());
  const nc = '00000001';
  const ha1 = hexDigest('md5', `${decodeURIComponentSafe(user)}:${realm}:${passwordHash(password, salt, hashalg)}`);
  const ha2 = hexDigest('md5', `${method.toUpperCase()}:${uri}`);
  // A challenge may offer several kinds of protection: "auth,auth-int".
  const [protection] = qop.split(',');
  const response = hexDigest('md5', [ha1, nonce, nc, cnonce, protection, ha2].join(':'));
  return { response, qop: 'auth', nc, cnonce };
}

function passwordHash(password: string, salt: string | undefined, hashalg = 'md5'): string {
  if (!passwordDigests.has(hashalg)) console.debug(`АЛГОРИТМ НЕ MD5 И НЕ SHA512 И НЕ SHA256: ${hashalg}`);
  const algorithm = passwordDigests.has(hashalg) ? (hashalg as DigestName) : 'md5';
  return hexDigest(algorithm, salt ? withSalt(password, fromBase64(salt)) : password);
}

const fromBase64 = (text: string): string =>
  new TextDecoder().decode(Uint8Array.from(atob(text), (char) => char.charCodeAt(0)));

const randomText = (): string => String.fromCharCode(...crypto.getRandomValues(new Uint8Array(128)));
