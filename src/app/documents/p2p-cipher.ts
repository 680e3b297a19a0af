import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js';
import type { P2pTokenRequest, TypedCard } from './p2p.types';

/** Encrypts the card with a fresh key, and that key with the provider's public one. */
export async function encryptCard(card: TypedCard, publicKey: string): Promise<P2pTokenRequest> {
  const secret = crypto.getRandomValues(new Uint8Array(16));
  const key = await crypto.subtle.importKey('raw', secret, 'AES-CBC', false, ['encrypt']);
  const encrypt = async (text: string): Promise<string> => {
    // The provider expects an IV of zeros; the key is used for this one card only.
    const algorithm = { name: 'AES-CBC', iv: new Uint8Array(16) };
    return base64(new Uint8Array(await crypto.subtle.encrypt(algorithm, key, new TextEncoder().encode(text))));
  };
  const [month = '', year = ''] = card.term?.split('/') ?? [];
  return {
    rsaCipher: 'RSA/ECB/PKCS1Padding',
    aesCipher: 'AES/CBC/PKCS5Padding',
    key: base64(encryptRsa(new TextEncoder().encode(base64(secret)), publicKey)),
    pan: await encrypt(card.number.replace(/\D/g, '')),
    ...(card.term && { month: await encrypt(month), year: await encrypt(year) }),
    ...(card.save && { save: true }),
    ...(card.name && { description: card.name }),
  };
}

/** RSA with the padding of PKCS #1 v1.5, which the browser's own cryptography leaves out. */
function encryptRsa(message: Uint8Array, publicKey: string): Uint8Array {
  const der = atob(publicKey.replace(/-----[^-]+-----|\s/g, ''));
  const [modulus, exponent] = integers(Uint8Array.from(der, (char) => char.charCodeAt(0)));
  if (!modulus || !exponent) throw new Error('The public key cannot be read');
  const size = Math.ceil(modulus.toString(16).length / 2);
  const padded = Uint8Array.of(0, 2, ...withoutZeros(size - message.length - 3), 0, ...message);
  const cipher = power(toNumber(padded), exponent, modulus);
  return hexToBytes(cipher.toString(16).padStart(size * 2, '0'));
}

const base64 = (bytes: Uint8Array): string => btoa(String.fromCharCode(...bytes));
const toNumber = (bytes: Uint8Array): bigint => BigInt(`0x0${bytesToHex(bytes)}`);

function withoutZeros(count: number): Uint8Array {
  const bytes = crypto.getRandomValues(new Uint8Array(count));
  while (bytes.includes(0)) bytes.set(crypto.getRandomValues(new Uint8Array(1)), bytes.indexOf(0));
  return bytes;
}

/** The whole numbers of a DER record, however deep: modulus and exponent come first, in both forms of a public key. */
function integers(der: Uint8Array): bigint[] {
  const found: bigint[] = [];
  for (let at = 0; at < der.length;) {
    const tag = der[at++];
    let length = der[at++] ?? 0;
    if (length & 0x80) {
      const digits = length & 0x7f;
      length = Number(toNumber(der.subarray(at, at + digits)));
      at += digits;
    }
    const content = der.subarray(at, at + length);
    at += length;
    if (tag === 0x02) found.push(toNumber(content));
    else if (tag === 0x30) found.push(...integers(content));
    // A bit string begins with the number of its unused bits.
    else if (tag === 0x03) found.push(...integers(content.subarray(1)));
  }
  return found;
}

function power(base: bigint, exponent: bigint, modulus: bigint): bigint {
  let result = 1n;
  for (; exponent; exponent >>= 1n) {
    if (exponent & 1n) result = (result * base) % modulus;
    base = (base * base) % modulus;
  }
  return result;
}
