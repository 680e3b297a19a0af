import { expect, it } from 'vitest';
import { encodeLogin } from './login-protocol';

it.each([
  ['a@b#c d+e', 'a@b#c%20d%2Be'],
  ['Саша', '%D0%A1%D0%B0%D1%88%D0%B0'],
])('the login %s is sent as %s', (typed, sent) => {
  expect(encodeLogin(typed)).toBe(sent);
});
