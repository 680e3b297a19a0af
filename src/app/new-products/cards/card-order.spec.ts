import { expect, it } from 'vitest';
import { proposedCardName } from './card-order';

it.each([
  ['Anna-Maria Belova ', 'ANNA-MARIA BELOVA'],
  ['Анна-Мария Белова', ''],
])('the name "%s" stands on the card as "%s"', (proposed, printed) => {
  expect(proposedCardName(proposed)).toBe(printed);
});
