import type { HttpAnswer } from './api.types';

/** What the bank demands of the next requests, from its "WWW-Authenticate" header. */
export interface DigestChallenge {
  /** "SP Digest" or "SPIN Digest". */
  readonly scheme: string;
  /** `realm`, `nonce`, `qop`, `salt`, `hashalg`; after a refused sign-in also `captcha` and `unblockTime`. */
  readonly params: Readonly<Record<string, string | undefined>>;
}

/** Absent when the answer carries no challenge. */
export function readChallenge(answer: HttpAnswer): DigestChallenge | undefined {
  const header = answer.header('WWW-Authenticate');
  if (!header) return undefined;
  const [scheme] = /^.*?Digest/.exec(header) ?? [''];
  // A value in quotes may hold commas.
  const pieces = header.slice(scheme.length).match(/(="[^"]*"|[^,])+/g) ?? [];
  const params = pieces.map((quoted) => {
    const piece = quoted.replaceAll('"', '');
    const [key = ''] = piece.split('=', 1);
    return [key.replace(/\s/g, ''), piece.slice(key.length + 1)];
  });
  return { scheme, params: Object.fromEntries(params) };
}
