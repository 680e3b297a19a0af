import { expect, it } from 'vitest';
import { currenciesOf, firstCurrency, offersIn } from './currency-of';

it('an offer without the letters of its currency stands among the others of that currency', () => {
  const dollars = { currCode: '840' };
  const offers = [dollars, { currCode: '643' }, { currCode: '810', currIsoCode: 'RUR' }];
  expect(currenciesOf(offers)).toEqual(['USD', 'RUR']);
  expect(offersIn('RUR', offers)).toEqual(offers.slice(1));
  expect([firstCurrency(offers), firstCurrency(offers, '840'), firstCurrency([dollars])]).toEqual([
    'RUR',
    'USD',
    'USD',
  ]);
  expect(firstCurrency([{} as never, ...offers])).toBe('RUR');
  expect(firstCurrency([])).toBe('');
});
