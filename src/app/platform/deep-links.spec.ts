import { expect, it } from 'vitest';
import { readLink } from './deep-links';

it.each([
  ['https://qr.example/AS10?type=01&bank=1', 'qr.example', '/AS10', 'type=01&bank=1'],
  ['bank190000000458://sbpay/tokenIntent/7', 'sbpay', '/tokenIntent/7', ''],
  ['https://pull.example/confirmation?id=bank100#end', 'pull.example', '/confirmation', 'id=bank100'],
  ['bank190000000458://sbpay', 'sbpay', '', ''],
  ['nonsense', '', '', ''],
])('reads %s', (url, host, path, queryString) => {
  expect(readLink(url)).toEqual({ url, host, path, queryString });
});
