import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js';
import { expect, it } from 'vitest';
import { streebogDigest } from './streebog';

const digits = '0123456789'.repeat(7);

it.each([
  [
    'the first example of the RFC',
    utf8ToBytes(digits.slice(0, 63)).reverse(),
    '00557be5e584fd52a449b16b0251d05d27f94ab76cbaa6da890b59d8ef1e159d',
    '486f64c1917879417fef082b3381a4e211c324f074654c38823a7b76f830ad00fa1fbae42b1285c0352f227524bc9ab16254288dd6863dccd5b9f54a1ad0541b',
  ],
  [
    'the second example of the RFC',
    hexToBytes(
      'fbe2e5f0eee3c820fbeafaebef20fffbf0e1e0f0f520e0ed20e8ece0ebe5f0f2f120fff0eeec20f120faf2fee5e2202ce8f6f3ede220e8e6eee1e8f0f2d1202ce8f0f2e5e220e5d1',
    ),
    '508f7e553c06501d749a66fc28c6cac0b005746d97537fa85d9e40904efed29d',
    '28fbc9bada033b1460642bdcddb90c3fb3e56c497ccd0f62b8a2ad4935e85f037613966de4ee00531ae60f3b5a47f8dae06915d5f2f194996fcabf2622e6881e',
  ],
  [
    'a whole block',
    utf8ToBytes(digits.slice(0, 64)),
    '6d5f0c11575e685ef6c2b8736f8f5c34bdda928d1400f33eb47b4f92fef9a018',
    '73377c72c0ff309e2e7c102b747c3a66068905591d016c3ed915460a4b332a04dbcd44d048347f6b3f9289d9a9fe2daa51bbdd76307d68432964845cc6760346',
  ],
  [
    'a block and a byte',
    utf8ToBytes(digits.slice(0, 65)),
    'b769c2e3f6bcbc99e2e11fd5c6aa3ef3ac0633fb8af59f1b703f775a9492260b',
    '02ace6d98306bc84264cdb59543c39545ca3131307e92574ec0af0d535e3a7e18e914150cb9d6520b6383f0406ed0f215f054dedfa82920f1344e6c44e9d2311',
  ],
])('digests %s', (_, input, short, long) => {
  expect(bytesToHex(streebogDigest(input, 256))).toBe(short);
  expect(bytesToHex(streebogDigest(input, 512))).toBe(long);
});
