import { describe, expect, it } from 'vitest';
import { AmountPartPipe } from './amount-part.pipe';
import { AmountPipe } from './amount.pipe';
import { CapitalizePipe } from './capitalize.pipe';
import { FileTypePipe } from './file-type.pipe';
import { formatMoney, formatShortDate } from './formats';
import { NounCasePipe } from './noun-case.pipe';
import { TruncateWordsPipe } from './truncate-words.pipe';
import { UtilAmountPipe } from './util-amount.pipe';

it.each([
  ['2027-03-05', '05.03.2027'],
  ['2027-03-05T10:00:00', '05.03.2027'],
  ['05.03.2027', '05.03.2027'],
  ['бессрочно', 'бессрочно'],
  [new Date(NaN), ''],
  [undefined, ''],
])('shows the date %j as %j', (value, text) => expect(formatShortDate(value)).toBe(text));

it.each([
  ['2027-03-05T10:00:00', '05.03.2027 10:00'],
  ['05.03.2027 10:00:30', '05.03.2027 10:00'],
  [new Date(2027, 2, 5, 10).getTime(), '05.03.2027 10:00'],
  ['никогда', 'никогда'],
])('shows the date and time %j as %j', (value, text) => expect(formatShortDate(value, true)).toBe(text));

describe('an amount', () => {
  it.each([
    [1234.5, 2, '1 234,50'],
    ['1 000 000', 2, '1 000 000,00'],
    ['12,5', 2, '12,50'],
    ['1 000,50', 2, '1 000,50'],
    [-1234, 0, '-1 234'],
    [-123456.789, 2, '-123 456,79'],
    [0.125, 2, '0,13'],
    [1.005, 2, '1,01'],
    [-0.001, 2, '0,00'],
    [92.5, 4, '92,5000'],
    ['abc', 2, '—'],
    ['1 234.5 руб', 2, '1 234,50'],
    [undefined, 2, '0,00'],
  ])('%j with %d decimals', (value, digits, text) => expect(new AmountPipe().transform(value, digits)).toBe(text));

  it.each([
    ['100', '156', '100,00 ¥'],
    ['1234,5', 'RUB', '1 234,50 ₽'],
    [-5, 840, '-5,00 $'],
    [undefined, '810', '0,00 ₽'],
    [7, 'XAU', '7,00 XAU'],
    [7, undefined, '7,00'],
    ['много', '810', '—'],
  ])('%j in the currency %j', (value, currency, text) => expect(formatMoney(value, currency)).toBe(text));

  it('comes in two parts', () => {
    const parts = (text: string): string[] => [1, 2].map((part) => new AmountPartPipe().transform(text, part as 1 | 2));
    expect([parts('1 234,50'), parts('8.50'), parts('7')]).toEqual([
      ['1 234', '50'],
      ['8', '50'],
      ['7', ''],
    ]);
  });
});

it('counts in Russian', () => {
  const words = [21, 12, 111, 3, 0, undefined].map((count) => new NounCasePipe().transform('операции', count));
  expect(words).toEqual(['операция', 'операций', 'операций', 'операции', '', '']);
});

it.each([
  ['Перевод между счетами клиента', 'Перевод между счетами ...'],
  ['Ровно двадцать пять буквок', 'Ровно двадцать пять ...'],
  ['Ровно двадцать пять знаков'.slice(0, 25), 'Ровно двадцать пять знако'],
  ['Автогрузоподъёмникостроительный завод', 'Автогрузоподъёмникостроит...'],
])('cuts "%s" between words', (text, short) => expect(new TruncateWordsPipe().transform(text)).toBe(short));

it('writes names and file types', () => {
  expect(new CapitalizePipe().transform('ИВАНОВ')).toBe('Иванов');
  const types = ['Договор 1.2.pdf', 'выписка', '.env', 'a.b c'].map((name) => new FileTypePipe().transform(name));
  expect(types).toEqual(['pdf', '', '', '']);
});

it('formats amounts for the form engine', () => {
  const amounts = ['1234567.891', 0, 'сто', '12,5'].map((value) => new UtilAmountPipe().transform(value));
  expect(amounts).toEqual(['1 234 567.89', 0, '0.00', '12.50']);
});
