import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { attributesOf, creditForm, prepareRequestDataForNewCredit } from './credit-form';
import type { CreditAttribute, CreditType } from './credit.types';

beforeEach(() => vi.useFakeTimers({ now: new Date(2027, 2, 7, 12) }));
afterEach(() => vi.useRealTimers());

const attribute = (typeCode: string, more: Partial<CreditAttribute> = {}): CreditAttribute => ({
  attrName: 'A.B',
  typeCode,
  ...more,
});
const typeWith = (...attributes: CreditAttribute[]): CreditType => ({
  id: '5',
  productInfos: [],
  groupParameters: { caption: 'О себе', attrForGroupParameters: attributes },
});

it.each<[string, Record<string, unknown>, Record<string, unknown>]>([
  ['DATE', { 'pA.B': '05.03.2027' }, { 'pA.B': '2027-03-05' }],
  ['DATE', { 'pA.B': null }, {}],
  ['TIME', { 'pA.B': '9' }, { 'pA.B': '9:00:00.000' }],
  ['TIME', { 'pA.B': '0' }, { 'pA.B': '0:00:00.000' }],
  ['TIME', { 'pA.B': null }, {}],
  ['DATETIME', { 'd:A.B': '05.03.2027', 't:A.B': '9' }, { 'pA.B': '2027-03-05 9:00:00.000' }],
  ['DATETIME', { 'd:A.B': null, 't:A.B': '9' }, { 'pA.B': '2027-03-07 9:00:00.000' }],
  ['DATETIME', { 'd:A.B': '05.03.2027', 't:A.B': null }, { 'pA.B': '2027-03-05 ' }],
  ['DATETIME', { 'd:A.B': null, 't:A.B': null }, {}],
  ['LOGICAL', { 'pA.B': '0' }, { 'pA.B': '0' }],
])('an answer of the type %s, %j, goes to the bank as %j', (typeCode, values, request) => {
  expect(prepareRequestDataForNewCredit(values, [attribute(typeCode)])).toEqual(request);
});

it('has whole numbers typed on the keypad of digits, others on that of decimals', () => {
  const { fields } = creditForm(typeWith(attribute('LONG'), attribute('NUMBER')), new Map());
  expect(fields.slice(1)).toMatchObject([{ numberKeyboard: true }, { decimalKeyboard: true }]);
});

it("builds the bank's questions, and accepts no impossible date", () => {
  const type = typeWith(
    attribute('DATETIME', { notNull: true, caption: 'Когда вы придёте' }),
    attribute('CUSTOM_DIC_COMBOBOX', {
      attrName: 'PURPOSE',
      propData: { name: 'CUSTOM_DICTIONARY_NAME', value: 'purposes' },
    }),
    attribute('STRING', { attrName: 'WORK', propData: [{ name: 'MAXLENGTH', value: '50' }] }),
  );
  expect(attributesOf(type)).toHaveLength(3);
  const known = creditForm(type, new Map([['purposes', [{ value: 'R', caption: 'Ремонт' }]]]));
  expect(known.fields.map((field) => field.type)).toEqual(['title', 'input', 'select', 'select', 'input']);
  expect(known.fields[1].tip()).toBe('Когда вы придёте');
  expect(known.fields[4].maxLength()).toBe(50);
  // Without its dictionary the question is answered in the customer's own words.
  expect(creditForm(type, new Map()).fields[3].type).toBe('input');

  const { controls } = known.form;
  const date = controls['d:A.B'];
  const valid = [null, '31.02.2027', '28.02.2027'].map((text) => {
    date.setValue(text);
    return date.valid;
  });
  expect(valid).toEqual([false, false, true]);
  expect([controls['t:A.B'].valid, controls['pWORK'].valid, controls['progId'].value]).toEqual([false, true, '5']);
});
