import { describe, expect, it } from 'vitest';
import { fromKopecks, readDecimal, sameCurrency, sumMoney, toKopecks } from './money';

describe('reading an amount', () => {
  it.each([
    ['1 234,56', 1234.56],
    ['1\u00a0234\u202f567,8', 1234567.8],
    ['1234.56', 1234.56],
    ['1.0E7', 10_000_000],
    ['-0,01', -0.01],
    ['1 234.5 руб', 1234.5],
    ['12,5 ₽', 12.5],
    ['100 руб.', 100],
    ['7 USD', 7],
    [7.1, 7.1],
  ])('%j is %d', (text, value) => expect(readDecimal(text)).toBe(value));

  it.each(['', 'сто', '1,234.56', '1,234,567', '12 штук', '₽ 12', '12 руб 50 коп', '0x10', null, undefined, {}])(
    '%j is no number',
    (value) => expect(readDecimal(value)).toBeNaN(),
  );
});

describe('counting money', () => {
  it('adds without floating-point errors', () => {
    expect(sumMoney('0.1', 0.2)).toBe('0.30');
    expect(sumMoney('1 000.50', undefined, '')).toBe('1000.50');
    expect(sumMoney(...Array<string>(1000).fill('0,01'))).toBe('10.00');
  });

  it.each([
    [1.005, 101],
    [4.35, 435],
    ['99999999999,99', 9999999999999],
    ['', 0],
    [undefined, 0],
    ['нет', NaN],
    ['1,234,567.89', NaN],
  ])('%j is %d kopecks', (amount, kopecks) => expect(toKopecks(amount)).toBe(kopecks));

  it('gives NaN for anything counted with an unreadable sum', () => {
    expect(readDecimal(sumMoney('1000', 'много'))).toBeNaN();
  });

  it('writes small and negative sums in full', () => {
    expect([5, -5, -123, 0].map(fromKopecks)).toEqual(['0.05', '-0.05', '-1.23', '0.00']);
  });

  it('takes both codes of the ruble for one currency', () => {
    expect(sameCurrency('810', 643)).toBe(true);
    expect(sameCurrency('840', '978')).toBe(false);
  });
});
