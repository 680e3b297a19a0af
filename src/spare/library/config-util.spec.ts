/*
 * Checks the service's conversions, mostly as tables of input and expected result. The service
 * needs nothing injected and its methods keep nothing between calls, so one instance made with
 * `new` serves all tests in any order. Form controls are real ones, so the validity tests go
 * through Angular's own status updates.
 */
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { describe, expect, it } from 'vitest';
import { ConfigUtilService } from './config-util.service';

const util = new ConfigUtilService();

describe('XML as values', () => {
  // Each row gives only what the root `a` holds. An empty element is null, one with just a blank
  // is an empty record, but a no-break space counts as text. Attributes get "@", repeated elements
  // become a list, and text mixed with inline markup stays one string.
  it.each<[string, unknown]>([
    ['<a/>', null],
    ['<a> </a>', {}],
    ['<a>&#160;</a>', '\u00a0'],
    ['<a n="1"/>', { '@n': '1' }],
    ['<a>1 &lt; 2</a>', '1 < 2'],
    ['<a n="&quot;\t\\">x\ty</a>', { '@n': '" \\', '#text': 'x\ty' }],
    ['<a><b>1</b><c/><b n="2"/></a>', { b: ['1', { '@n': '2' }], c: null }],
    ['<a>x<b>1</b><![CDATA[<y>]]></a>', { '#text': 'x', '#cdata': '<y>', b: '1' }],
    ['<a>one <b>bold</b> word</a>', 'one <b>bold</b> word'],
  ])('%s', (xml, value) => expect(util.parseXMLresponse(xml)).toEqual({ a: value }));

  it('fails for what is no XML', () => {
    // An unclosed element must throw, not yield half a value.
    expect(() => util.parseXMLresponse('<a><b></a>')).toThrow();
  });
});

// The calls are wrapped in functions so that they run inside their own test: an exception fails
// one row, not the collecting of the whole table.
it.each<[string, () => unknown, unknown]>([
  ['a query, joined and encoded', () => util.getURLParamsString({ a: 'x&b=1', c: 2 }), 'a=x%26b%3D1&c=2'],
  ['digits only', () => util.makeOnlyNumbers('1 2\t3\u00a0x4'), '1234'],
  ['a capital letter', () => ['иВАН', 5].map(util.capitalize), ['Иван', '']],
  ['where a typed text is searched', () => ['Bank', 'Банк'].map(util.getFilterByFiled), ['description', 'caption']],
  ['a bare phone', () => util.removePhoneChars('+7 (912) 345-67'), '791234567'],
  ['a masked phone', () => ['+7 (912) 345 67 89', '+79123456789'].map(util.phoneValidator), [true, false]],
  ['UTF-8 bytes as hexadecimal text', () => util.base64toHEX(util.utoa('\nЯ')), '0AD0AF'],
  ['signed bytes', () => util.convertJavaByteArr(util.stringToByte(util.hexDecode('7f80FF'))), [127, -128, -1]],
  ['the fraction of a number', () => [2.25, -2.25].map(util.getDecimal), [0.25, 0.75]],
  ['mapped records', () => util.objectsParser([{ a: 2 }], { b: 'a', c: ({ a }) => a * 2 }), [{ b: 2, c: 4 }]],
  [
    'the state of a new operation',
    () => util.getOpStatus({ status: 'new', statusCaption: 'СОЗДАН', signStatusCaption: 'Не подписан' }),
    'Создан, не подписан',
  ],
])('gives %s', (_, result, expected) => expect(result()).toEqual(expected));

it.each([
  [{ redStatements: 'true', yellowStatements: 'true' }, '_err', 'icon-red'],
  [{ yellowStatements: 'true' }, '_warn', 'icon-yellow'],
  [{ redStatements: 'false', yellowStatements: 'true', greenStatements: 'true' }, '_warn', 'icon-yellow'],
  [{ yellowStatements: 'false', greenStatements: 'true' }, '_suc', 'icon-green'],
  [undefined, 'not_found', 'icon-grey'],
])('sets the traffic light of a company with %j', (summary, mode, style) => {
  // The undefined row becomes a company with no report, the case for "not_found"; a report with an
  // empty summary would get no mode.
  const company = { briefReportSummary: { briefReport: summary && { summary } } };
  // Comes before the icon check, because it stores the light on this same company. It also shows
  // that a single company comes back as a list.
  expect(util.parseSvetoforData(company)).toMatchObject([{ svetoforData: { mode } }]);
  expect(util.getShieldIcon(company).style).toBe(style);
});

it('finds the entries that all lists share, and leaves the lists unchanged', () => {
  const lists = [
    [3, 1, 3, 2],
    [1, 3],
    [3, 2, 1],
  ];
  expect(util.getCommonElementsFromArrays(lists)).toEqual([3, 1]);
  // Splitting off the first list must not remove it from the caller's array.
  expect(lists).toHaveLength(3);
});

it('copies nested records and dates, and unwraps boxed values', () => {
  const original = { list: [{ day: new Date(5) }], call: () => 1, boxed: Object(7) };
  const copy = util.deepClone(original);
  // The function passes the strict comparison because original and copy share it; only the boxed 7
  // differs, being a plain number in the copy.
  expect(copy).toStrictEqual({ ...original, boxed: 7 });
  // Moving the copied date to 6 must leave the original at 5, which proves two separate dates.
  copy.list[0].day.setTime(6);
  expect(original.list[0].day.getTime()).toBe(5);
});

it('finds one valid field among all or among the named, as their validators change', () => {
  const empty = new FormControl('');
  const group = new FormGroup({ full: new FormControl('x'), empty });
  util.setValidatorsAndUpdate(empty, Validators.required);
  // `full` makes the whole group pass, while among the named ones `empty` is now required and
  // `absent` doesn't exist.
  expect([util.isAtLeastOneValid(group), util.isAtLeastOneValid(group, ['empty', 'absent'])]).toEqual([true, false]);
  util.clearValidatorsAndUpdate(empty, null);
  // Null was written as a value, and with no validators left even that is valid.
  expect([empty.value, util.isAtLeastOneValid(group, ['empty'])]).toEqual([null, true]);
});
