import { expect, it } from 'vitest';
import { DynamicFormService } from '@app/dynamic-forms/dynamic-form.service';
import type { DcComponentType, DcField, DcFieldType } from '../dc.types';
import { createFormConfig, createMask, getFieldOptions, sortedFields } from './form-config';

const dfs = new DynamicFormService();
const configOf = (field: Partial<DcField>) =>
  createFormConfig([{ name: 'a', visible: true, ...field }], { dfs, search: () => async () => [] })[0];
const masked = (mask: string, regexp?: string) => ({ properties: { mask, regexp, definitions: '#:[0-9]' } });
const phone = masked('+7 (###) ###-####');

it.each<[DcFieldType | undefined, DcComponentType | undefined, string]>([
  ['VELTRANE_DIC', undefined, 'select'],
  ['VELTRANE_DIC', 'RADIO', 'select'],
  ['VELTRANE_DIC', 'CONTEXT', 'autocomplete'],
  ['CUSTOM_DIC_COMBOBOX', undefined, 'radioGroup'],
  ['CUSTOM_DIC_COMBOBOX', 'CAROUSEL', 'carousel'],
  ['LOGICAL', 'COMBOBOX', 'checkbox'],
  [undefined, undefined, 'input'],
])('%s as %s is shown by %s', (type, componentType, component) => {
  expect(getFieldOptions(type, componentType)).toBe(component);
});

it.each([
  ['#:(?:[0-9])', [/(?:[0-9])/, '-', 'A']],
  ['#:[0-9];A:[А-Я];#:x', [/[0-9]/, '-', /[А-Я]/]],
  ['#:[0-9', undefined],
  ['', undefined],
])('the mask "#-A" with the signs "%s"', (definitions, mask) => {
  expect(createMask({ mask: '#-A', definitions })).toEqual(mask);
});

it('keeps what a mask adds, unless the field has a pattern of its own', () => {
  expect(configOf(phone).mask.stripMask).toBe(false);
  expect(configOf(masked('## ##', '\\d{4}')).mask.stripMask).toBe(true);
  const amount = configOf({ type: 'NUMBER', properties: { regexp: '.+' } });
  expect(amount.mask).toEqual({ type: 'amount', stripMask: true });
});

it.each([
  ['70124481032', '+7 (012) 448-1032'],
  ['77124481032', '+7 (712) 448-1032'],
  ['+7 (912) 448-1032', '+7 (912) 448-1032'],
])('the phone %s starts as %s', (value, shown) => {
  expect(configOf({ ...phone, value }).field.value).toBe(shown);
});

it('offers the chosen entry of a search only where the bank names no list', () => {
  const field = {
    type: 'VELTRANE_DIC',
    componentType: 'CONTEXT',
    selectedItem: { code: 'x', caption: 'Икс' },
  } as const;
  expect(configOf(field).select.items()).toMatchObject([{ value: 'x', caption: 'Икс' }]);
  expect(configOf({ ...field, dicItems: [] }).select.items()).toEqual([]);
});

it.each<[string, Partial<DcField>, string[]]>([
  ['a search', { componentType: 'CONTEXT' }, ['Икс', 'Игрек']],
  ['a read-only choice', { readonly: true }, ['Икс', 'Игрек']],
  ['a choice that he has to make anew', {}, ['Игрек']],
])('a saved entry that the list lacks, in %s', (_, more, captions) => {
  const saved = {
    value: 'x',
    selectedItem: { code: 'x', caption: 'Икс' },
    dicItems: [{ code: 'y', caption: 'Игрек' }],
  };
  const { items } = configOf({ type: 'VELTRANE_DIC', ...saved, ...more }).select;
  expect(items().map(({ caption }) => caption)).toEqual(captions);
});

it('orders fields by their order, then by their place in the line', () => {
  const fields = [
    { name: 'c', order: 2, orderInLine: 1 },
    { name: 'b', order: 1, orderInLine: 2 },
    { name: 'a', order: 1, orderInLine: 1 },
  ];
  expect(sortedFields(fields).map(({ name }) => name)).toEqual(['a', 'b', 'c']);
});

const pattern = (regexp: string) => ({ properties: { regexp } });

it.each<[string, Partial<DcField>, unknown, boolean]>([
  ['mandatory and empty', { mandatory: true }, '', false],
  ['mandatory without files', { type: 'ATTACH', mandatory: true }, [], false],
  ['hidden', { mandatory: true, visible: false }, null, true],
  ['read-only', { mandatory: true, readonly: true, ...pattern('\\d') }, 'нет', true],
  ['a mandatory switch that is off', { type: 'LOGICAL', mandatory: true }, 'false', false],
  ['a mandatory switch that is shown as off', { type: 'LOGICAL', mandatory: true }, '1', false],
  ['a mandatory switch that is on', { type: 'LOGICAL', mandatory: true }, 'true', true],
  ['an optional phone left empty', phone, null, true],
  ['a whole phone', phone, '+7 (712) 448-1032', true],
  ['a phone short of one digit', phone, '+7 (912) 448-103', false],
  ['a short mask that is filled', masked('###-###'), '780-001', true],
  ['a short mask that is not', masked('###-###'), '780-00', false],
  ['ten digits that begin with 7', pattern('^\\d{10}$'), '7804124471', true],
  ['letters by their pattern', pattern('[А-Я]{2}\\d'), 'АБ1', true],
  ['letters that only hold it', pattern('[А-Я]{2}'), 'АБВ', false],
  ['letters where it wants digits or nothing', pattern('^\\d*$'), 'АБВ', false],
  ['a phone by its digits', masked('+7 ### #######', '^9\\d{9}$'), '+7 912 4481032', true],
  ['a pattern for the text with its mask', masked('## ##', '^\\d\\d \\d\\d$'), '4012', true],
  ['a sum that is no number', { type: 'NUMBER', ...pattern('^\\d+$') }, '1.500.50', false],
  ['a pattern that does not compile', pattern('['), 'что угодно', true],
])('%s', (_, field, value, passes) => {
  const control = dfs.generateFormGroup([configOf(field)]).controls['a'];
  control.setValue(value);
  expect(control.valid).toBe(passes);
});
