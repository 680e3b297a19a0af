import { expect, it } from 'vitest';
import { encodeLogin, encodePassword } from './login-protocol';

it.each([
  [encodeLogin, 'a@b#c d+e', 'a@b#c%20d%2Be'],
  [encodeLogin, 'Саша', '%D0%A1%D0%B0%D1%88%D0%B0'],
  [encodePassword, 'a b@#$%^&+-_!', 'a%20b@#$%^&+-_!'],
  // The bank hashes what it gets, so this oddity of the encoding must stay.
  [encodePassword, '%5E%26%2B', '^&+'],
  [encodePassword, '"/=', '%22%2F%3D'],
])('%o turns %s into %s', (encode, typed, sent) => {
  expect(encode(typed)).toBe(sent);
});
