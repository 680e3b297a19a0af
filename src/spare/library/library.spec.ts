import { TestBed } from '@angular/core/testing';
import { FormControl } from '@angular/forms';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { CommonUtils } from './common-utils';
import { CurrencyUtils } from './currency-utils';
import { MasksUtils } from './masks-utils';
import { StringsUtils } from './strings-utils';
import { UtilsService } from './utils.service';

type Case = [name: string, result: () => unknown, expected: unknown];

const check = (...[, result, expected]: Case): void => expect(result()).toEqual(expected);

afterEach(() => vi.useRealTimers());

describe('UtilsService', () => {
  const utils = TestBed.runInInjectionContext(() => new UtilsService());

  it.each<Case>([
    ['only plain records are objects', () => [{}, [], new Date(), 0].map(utils.isObject), [true, false, false, 0]],
    ['a path of keys', () => utils.getValueByKeys({ a: { b: 0 } }, ['a', 'b']), 0],
    ['a path that ends early', () => utils.getValueByKeys({ a: null }, ['a', 'b', 'c']), undefined],
    ['one key', () => utils.getValueByKeys({ ab: 1 }, 'ab'), 1],
    ['quotes', () => utils.changeQuotes('ООО «Дом «Сад»»'), 'ООО "Дом "Сад"'],
    ['amounts', () => ['5', '5.25', '5.', '5,2', '5.255'].filter(utils.amountValidator), ['5', '5.25']],
    ['a date with points', () => utils.formatDateStringBySeparator('2024/03/05', '/'), '05.03.2024'],
    ['no date', () => utils.formatDateStringBySeparator('', '/'), undefined],
    ['only the listed symbols are decoded', () => UtilsService.decodeSymbols('a%40b%2F%40', ['@']), 'a@b%2F@'],
    ['a UUID', () => utils.uuidv4(), expect.stringMatching(/^[\da-f-]{14}4[\da-f]{3}-[89ab][\da-f-]{16}$/)],
  ])('%s', check);

  it.each([
    ['serviceModeEnabled', 'serviceModeEnabled', 'serviceModeEnabled'],
    [{ errorCode: 5, errorText: 'Нет средств' }, 'Нет средств', 'Нет средств'],
    [{ error: { errorText: 'Нет связи' } }, 'Нет связи', 'Нет связи'],
    [{ error: { errorMessage: 'Отказ' } }, 'Ошибка сервера', 'Отказ'],
    [undefined, 'Ошибка сервера', 'Server error'],
    ['<!DOCTYPE html><p>gateway</p>', 'Ошибка сервера', 'Server error'],
    [{ errorText: '\n<html>', errorMessage: 'Отказ' }, 'Ошибка сервера', 'Отказ'],
  ])('tells what went wrong: %j', (error, text, message) => {
    expect(utils.getErrorText(error)).toBe(text);
    expect(utils.extractErrorText(error)).toBe(message);
  });

  it('refuses today and earlier days', () => {
    vi.useFakeTimers({ now: Date.UTC(2026, 4, 9, 12) });
    const errors = ['09.05.2026', '10.05.2026', '09.05'].map((day) => utils.todayDateValidator(new FormControl(day)));
    expect(errors).toEqual([{ today: true }, null, null]);
  });
});

describe('CommonUtils', () => {
  it.each<Case>([
    ['logical values', () => ['TRUE', 'True', false, '0', 2].filter(CommonUtils.isLogical), ['TRUE', false, '0']],
    ['kinds of values', () => [[], {}, '', null].map(CommonUtils.getTypeOf), ['Array', 'Object', 'String', 'Null']],
    ['a long hexadecimal number', () => CommonUtils.hex2dec('F'.repeat(16)), '18446744073709551615'],
    ['what is no hexadecimal digit', () => ['1x', ''].map(CommonUtils.hex2dec), ['16', '0']],
  ])('%s', check);

  it('copies formatted text without what would run, and leaves nothing in the page', async () => {
    let copied: string | undefined;
    document.execCommand = () => !!(copied = (getSelection()?.anchorNode as Element).innerHTML);
    await CommonUtils.copyHtmlToClipboard('<b onclick="steal()">Счёт</b><script>steal()</script>');
    Reflect.deleteProperty(document, 'execCommand');
    expect(copied).toBe('<b>Счёт</b>');
    expect(document.body.textContent).not.toContain('Счёт');
  });
});

describe('StringsUtils', () => {
  it.each<Case>([
    ['no-break spaces', () => StringsUtils.replaceNbsps('1\u00a0000\u00a0₽'), '1 000 ₽'],
    ['Latin texts', () => ['Ann Lee', '', 'Анна', 'A1'].filter(StringsUtils.checkEngInput), ['Ann Lee', '']],
    ['a pattern of characters', () => StringsUtils.generateRegExpFromString('^a-z]ё').exec('b -]ё^ c')?.[0], ' -]ё^ '],
  ])('%s', check);
});

describe('MasksUtils', () => {
  const { conformToMask, dateFormatToDateMask, stripMask } = MasksUtils;

  it.each<Case>([
    ['a month', () => conformToMask('123', MasksUtils.monthMask), '12'],
    ['a year', () => conformToMask('20245', MasksUtils.yearMask), '2024'],
    ['an e-mail address', () => conformToMask('an na@bank@.ru', MasksUtils.emailMask), 'anna@bank.ru'],
    ['leading zeros', () => conformToMask('007.5', MasksUtils.freeNumberMaskALZ), '0075'],
    ['the mask of a date format', () => conformToMask('052024', dateFormatToDateMask('MM/yyyy')), '05/2024'],
    ['no date format', () => dateFormatToDateMask(''), []],
    ['a phone without its mask', () => stripMask('+7 (912) 345 67 89', MasksUtils.phoneMask), '9123456789'],
    ['an amount without its mask', () => stripMask('1 200', MasksUtils.amountMask), '1200'],
  ])('%s', check);
});

it('CurrencyUtils knows sixteen currencies, and the ruble sign under the code 810', () => {
  const { CURRENCY_ISO_TYPES, CURRENCY_CODE_TYPES, CURRENCY_SYMBOL_TYPES } = CurrencyUtils;
  const sizes = [CURRENCY_ISO_TYPES, CURRENCY_CODE_TYPES, CURRENCY_SYMBOL_TYPES].map((one) => Object.keys(one).length);
  expect(sizes).toEqual([16, 16, 15]);
  expect(CURRENCY_SYMBOL_TYPES['₽']).toEqual({ iso: 'RUR', code: '810', symbol: '₽', order: 2 });
});
