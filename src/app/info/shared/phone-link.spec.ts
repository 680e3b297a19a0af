import { expect, it } from 'vitest';
import { phoneLink } from './phone-link';

it.each([
  ['88002001414', 'tel:88002001414'],
  ['8 (800) 200-14-14', 'tel:8 800 2001414'],
  ['+7 (012) 400-14-14', 'tel:+7 012 4001414'],
  ['(7012) 400-14-14', 'tel:+7012 4001414'],
])('dials %s as %s', (phone, link) => {
  expect(phoneLink(phone)).toBe(link);
});
