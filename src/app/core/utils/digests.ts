import { md5 } from '@noble/hashes/legacy.js';
import { sha256, sha512 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

const digests = { md5, sha256, sha512 };

export type DigestName = keyof typeof digests;

/** Lower-case hexadecimal digest of the text. */
export const hexDigest = (algorithm: DigestName, text: string): string =>
  bytesToHex(digests[algorithm](utf8ToBytes(text)));

/** How the bank joins a password or PIN with its salt before hashing. */
export const withSalt = (secret: string, salt: string): string => `${secret}{${salt}}`;
