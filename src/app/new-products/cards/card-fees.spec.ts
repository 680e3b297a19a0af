import { expect, it } from 'vitest';
import {
  calcNewCardCommission,
  calcNewCardTotal,
  getAccIdEnabled,
  getConversionString,
  getNewCardConditions,
} from './card-fees';
import type { NewCardProduct, NewCardSettings } from './card.types';

const card: NewCardProduct = {
  id: 1,
  currCode: '840',
  commissionCurrCode: '810',
  openAmount: '500.10',
  urgentAmount: 1000.2,
  reserveAmount: '1500',
};

const none = { reserve: false, sendCommission: false, urgentCommission: false } as NewCardSettings;
const all = { reserve: true, sendCommission: true, urgentCommission: true } as NewCardSettings;

it.each<[string, NewCardSettings, boolean, Partial<NewCardProduct>, string, string, boolean]>([
  ['nothing', none, true, {}, '0.00', '0.00', false],
  ['its issue and the reserve', all, false, {}, '500.10', '2000.10', true],
  ['the hurry, too', all, true, {}, '1500.30', '3000.30', true],
  ['the hurry alone', { ...none, urgentCommission: true }, true, {}, '1000.20', '1000.20', true],
  ['nothing without hurry', { ...none, urgentCommission: true }, false, {}, '0.00', '0.00', false],
  ['what the bank names', all, false, { openAmount: undefined }, '0.00', '1500.00', true],
  ['nobody knows what', all, false, { openAmount: 'по тарифу' }, 'NaN', 'NaN', true],
])('a card costs %s', (_name, settings, urgent, fees, commission, total, needsAccount) => {
  const product = { ...card, ...fees };
  const cost = calcNewCardCommission(settings, urgent, product);
  expect(cost).toEqual({ amount: commission, currency: '810' });
  expect(calcNewCardTotal(cost, settings, product)).toEqual({ amount: total, currency: '810' });
  expect(getAccIdEnabled(settings, urgent)).toBe(needsAccount);
});

it.each([
  ['a code', { commissionCurrCode: '810' }, '810', '500,10 ₽'],
  ['letters', { commissionCurrCode: '', commissionCurrIsoCode: 'EUR' }, '978', '500,10 €'],
  ['unknown letters', { commissionCurrCode: '', commissionCurrIsoCode: 'CHF' }, 'CHF', '500,10 CHF'],
  ['nothing', { commissionCurrCode: undefined }, '840', '500,10 $'],
])('a dollar card with %s for the currency of its fees', (_names, names, currency, issue) => {
  const product = { ...card, ...names };
  expect(calcNewCardCommission(all, false, product)).toEqual({ amount: '500.10', currency });
  expect(getNewCardConditions(product, false)[0]).toEqual({ title: 'Комиссия за выпуск', value: issue });
});

it.each([
  ['643', '398', '100', '100 ₸ = 92,50 ₽'],
  ['810', '840', '1', '1 $ = 92,50 ₽'],
  ['840', '643', undefined, '1 $ = 92,50 ₽'],
  ['840', '978', undefined, '1 $ = 92,50 €'],
])('the rate from %s to %s for %s units reads %s', (debit, credit, scale, text) => {
  expect(getConversionString({ rate: '92.5', scale }, debit, credit)).toBe(text);
  expect(getConversionString({ scale }, debit, credit)).toBeUndefined();
});
