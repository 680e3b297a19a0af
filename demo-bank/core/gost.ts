import { streebogDigest } from '../../src/app/core/confirm/streebog.ts';

/** The digest that proves the code of a "NOTIFY_GOST": of the signed texts, in the order of their ids, and the code. */
export function gostDigest(texts: readonly string[], code: string): string {
  const digests = [...texts, code].map((text) => streebogDigest(new TextEncoder().encode(text), 256));
  return Buffer.from(streebogDigest(Uint8Array.from(digests.flatMap((digest) => [...digest])), 256)).toString('base64');
}
