import { FormControl } from '@angular/forms';
import { describe, expect, it, vi } from 'vitest';
import { formatExpiredDiscount, formatTaxOrLegal } from './charge-texts';
import { formatDateStringDDMMMMYYYY, formatDateStringDMYHM, readDay, revertFormatDateDMY } from './dates';
import { failureText } from './errors';
import { createMaskFromStringAndDefinitions, createRegexpFromMask } from './masks';
import { parseAmount } from './money';
import { formatClipboardPhone } from './phones';
import { decodeURIComponentSafe, transliterateString } from './text';
import { ptDateValidator } from './validators';
import {
  checkDocSetting,
  convertDocsObject,
  getArray,
  getBooleanDocSetting,
  getDocSetting,
  getParamsFromString,
  getRecords,
  groupBy,
  listByType,
} from './values';
import { decodeBytes } from './windows-1251';
import { dateTimeNaming, hyphenated, numberToCase } from './words';

describe('values from the bank', () => {
  it.each([
    [{}, []],
    [null, []],
    [{ id: 1 }, [{ id: 1 }]],
    [[{ id: 1 }, {}], [{ id: 1 }]],
  ])('reads the dictionary %j', (answer, records) => expect(getRecords<object>(answer)).toEqual(records));

  it('groups a list in its own order', () => {
    expect([...groupBy([3, 2, 5, 4], (number) => number % 2)]).toEqual([
      [1, [3, 5]],
      [0, [2, 4]],
    ]);
  });

  it('reads a setting as it is, and as a switch in both ways', () => {
    const settings = [
      { name: 'TEXT', value: '1' },
      { name: 'NUMBER', value: 1 as never },
      { name: 'OFF', value: '0' },
    ];
    const read = (name: string): unknown[] => [
      getDocSetting(settings, name),
      checkDocSetting(settings, name),
      getBooleanDocSetting(settings, name),
    ];
    expect(read('TEXT')).toEqual(['1', true, true]);
    expect(read('NUMBER')).toEqual([1, false, true]);
    expect(read('OFF')).toEqual(['0', false, false]);
    expect(read('ABSENT')).toEqual([undefined, false, undefined]);
  });

  it('wraps single values in lists, by truthiness or by type', () => {
    const byTruth = [[1], {}, 'a', 0, '', null, true].map((value) => getArray<unknown>(value));
    expect(byTruth).toEqual([[1], [{}], ['a'], [], [], [], [true]]);
    const byKind = [[1], {}, { a: 1 }, 'a', 0, '', null, true].map((value) => listByType<unknown>(value));
    expect(byKind).toEqual([[1], [], [{ a: 1 }], ['a'], [0], [''], [], []]);
  });

  it('turns lists of keys and values into records', () => {
    const answer = { docs: { id: 1, additionalData: { list: [{ key: 'a', value: 'b' }] }, other: { list: [] } } };
    expect(convertDocsObject(answer, ['additionalData'])).toEqual({
      docs: { id: 1, additionalData: { a: 'b' }, other: { list: [] } },
    });
  });

  it('reads a parameter of an address', () => {
    const url = 'https://bank.ru/?sum=10&name=%D0%98+%D0%9A&ub=1#name=x';
    expect(['name', 'b', 'sum'].map((name) => getParamsFromString(url, name))).toEqual(['И К', '', '10']);
  });
});

it.each([
  [{ errorText: 'Insufficient funds' }, 'Insufficient funds'],
  [{ status: 400, error: { errorMessage: 'Отказ' } }, 'Отказ'],
  ['Счёт закрыт', 'Счёт закрыт'],
  [{ status: 400, error: 'Счёт закрыт' }, 'Счёт закрыт'],
  ['<html><title>Ошибка 502</title></html>', 'Ошибка сервера'],
  [{ status: 503, error: 'no healthy upstream' }, 'Ошибка сервера'],
  [new TypeError('Failed to fetch'), 'Ошибка сервера'],
  [null, 'Ошибка сервера'],
])("shows the bank's own text, or else a general one: %j", (error, text) => {
  expect(failureText(error)).toBe(text);
});

describe('words', () => {
  it.each([
    [0, 'дней', '', ''],
    [1, 'день', 'день', 'дня'],
    [3, 'дня', 'дня', 'дней'],
    [11, 'дней', 'дней', 'дней'],
    [21, 'день', 'день', 'дня'],
    [111, 'дней', 'дней', 'дней'],
    ['122', 'дня', 'дня', 'дней'],
  ])('%s', (count, counted, named, afterPreposition) => {
    expect(numberToCase(count, 'day')).toBe(counted);
    expect(dateTimeNaming(count, 'day')).toBe(named);
    expect(dateTimeNaming(count, 'day', true)).toBe(afterPreposition);
  });

  it.each(['Конс-тан-ти-но-польс-кая', 'Рож-дест-венс-кий', 'Майо-ров', 'Анна', 'Ли'])('%s', (word) => {
    expect(hyphenated(word.replaceAll('-', ''))).toBe(word.replaceAll('-', '\u00ad'));
  });
});

describe('texts', () => {
  it('decodes percent-encoding, and leaves stray percent signs alone', () => {
    expect(decodeURIComponentSafe('100% %2F %D0%98%D0%B2 %D0')).toBe('100% / Ив %D0');
  });

  it('recognises phone numbers however they are written', () => {
    expect(['8 (912) 345-67-89', '9123456789', '+7 912 345 67 89', '12345'].map(formatClipboardPhone)).toEqual([
      '+79123456789',
      '+79123456789',
      '+79123456789',
      '12345',
    ]);
  });

  it('decodes Windows-1251 text that a scanner read byte by byte', () => {
    expect(decodeBytes('Îïëàòà ¹ 7|Иванов № 1\u0098\u0100')).toBe('Оплата № 7|Иванов № 1\ufffd');
  });

  it('writes Russian in Latin letters', () => {
    expect(['Объявление', 'Анна', 'Щукин-Ёж'].map(transliterateString)).toEqual(['Obyavlenie', 'Anna', 'SCHukin-YOzh']);
  });

  it('reads amounts with a comma, and none below zero', () => {
    expect(['1 000,50', '-5', 'сто'].map(parseAmount)).toEqual([1000.5, 0, 0]);
  });

  it('makes a mask and its pattern from a template', () => {
    const mask = createMaskFromStringAndDefinitions('#-A', '#:[0-9];A:[А-Я]');
    expect(mask).toEqual([/[0-9]/, '-', /[А-Я]/]);
    expect(createRegexpFromMask(mask)).toBe('[0-9][-][А-Я]');
  });

  it('formats the expired discount and the legal act of a charge', () => {
    expect(formatExpiredDiscount('50.00', '2024-02-01')).toBe('50% (истекла 01.02.2024)');
    expect(formatTaxOrLegal('0', '123')).toBe('123');
  });
});

describe('dates', () => {
  it.each([
    ['29.02.2024', true],
    ['29.02.2000', true],
    ['29.02.1900', false],
    ['31.04.2020', false],
    ['01.01.1899', false],
    ['1.1.2020', false],
    ['', true],
  ])('%s', (text, valid) => expect(ptDateValidator(new FormControl(text))).toEqual(valid ? null : { ptDate: true }));

  it('a day that the bank writes in milliseconds is its own, wherever the phone is', () => {
    const midnight = new Date('2027-03-05T00:00:00+03:00').getTime();
    for (const zone of ['Europe/Kaliningrad', 'Europe/Moscow', 'Asia/Vladivostok']) {
      vi.stubEnv('TZ', zone);
      expect(readDay(midnight)).toBe('2027-03-05');
    }
    vi.unstubAllEnvs();
  });

  it('writes them in words and in figures', () => {
    const day = new Date(2024, 2, 5, 7, 8, 9);
    expect(formatDateStringDDMMMMYYYY('2024-03-05T00:00:00', false)).toBe('05 Марта');
    expect(formatDateStringDDMMMMYYYY(day)).toBe('5 Марта 2024');
    expect(formatDateStringDMYHM(day, true, ' г.')).toBe('05.03.2024 г. 07:08:09');
    expect(formatDateStringDMYHM('скоро')).toBe('скоро');
    expect(revertFormatDateDMY(day, '-')).toBe('2024-03-05');
  });
});
