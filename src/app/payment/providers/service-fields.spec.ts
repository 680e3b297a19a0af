import { describe, expect, it } from 'vitest';
import { shownText } from '@app/documents/shared/payment-form/shown-text';
import type { ServicePaymentField } from '../service-payment.types';
import {
  createServiceFields,
  createServiceForm,
  prepareData,
  serviceControls,
  serviceDetails,
  withRepeated,
} from './service-fields';

const step = (fields: ServicePaymentField[], entry: { key: string; value: string }[] = []) => ({
  fields,
  document: { entry },
});
const one = (field: Partial<ServicePaymentField>, value?: string) =>
  step([{ name: 'F', ...field }], value === undefined ? [] : [{ key: 'F', value }]);

describe('a field as a provider describes it', () => {
  const template = { mask: '99-99', definitions: '9:[0-9]' };

  it.each([
    ['with a mask', template, '1234', '12-34', '1234', true],
    ['with a mask that is a part of the value', { ...template, strip: 'false' }, '12-34', '12-34', '12-34', true],
    ['with a mask that is not filled', template, '123', '12-3', '123', false],
    [
      'with one that is a part of the value, not filled',
      { ...template, strip: 'false' },
      '12-3',
      '12-3',
      '12-3',
      false,
    ],
    [
      'with a rule beside such a mask',
      { ...template, strip: 'false', regexp: '1.+' },
      '22-34',
      '22-34',
      '22-34',
      false,
    ],
    ['with a rule that allows a part of it', { ...template, strip: 'false', regexp: '12.*' }, '12', '12', '12', true],
    ['with a mask, told as a number', template, 1234 as never, '12-34', '1234', true],
    ['with a rule for the whole value', { regexp: '\\d|\\d{3}' }, '12', '12', '12', false],
    ['with a rule that is none', { regexp: '(' }, '12', '12', '12', true],
    ['with a mask whose pattern is none', { mask: '99', definitions: '9:[' }, '12', '12', '12', true],
    ['as long as its mask', { ...template, maxLength: '3' }, '1234', '12-34', '1234', true],
    ['with a number that ends in its point', { type: 'DECIMAL' }, '12.', '12.', '12', true],
    ['of any length', { maxLength: '0' }, '123456', '123456', '123456', true],
  ])('%s', (_, field, told, held, sent, valid) => {
    const answer = one(field, told);
    const form = createServiceForm(answer);
    expect({ held: form.value['F'], valid: form.valid, sent: prepareData(form, answer)['F'] }).toEqual({
      held,
      valid,
      sent,
    });
  });

  it('is found by its name and takes its mask when both come as numbers', () => {
    const field = { name: 101, mask: 9999, definitions: '9:[0-9]' } as never;
    const form = createServiceForm(step([field], [{ key: 101, value: 1234 } as never]));
    expect([form.value, form.valid]).toEqual([{ 101: '1234' }, true]);
  });

  it.each([
    [{ type: 'LONG', displayType: 'READ_ONLY' }, '007133418', '007133418'],
    [{ type: 'INTEGER' }, '007133418', '007133418'],
    [{ type: 'DECIMAL' }, '0125.478', '0125,478'],
    [{ type: 'INTEGER', ...template }, '1234', '12-34'],
  ])('is no sum when it is another number: %j', (described, value, shown) => {
    const [field] = createServiceFields(one(described), false);
    expect([field.type, shownText(field, value)]).toEqual(['input', shown]);
  });

  it.each([
    ['joined where there is room only for its digits', { maxLength: '10' }, '0071 3341 80', '0071334180'],
    ['joined where the provider takes nothing else', { regexp: '\\d{7,10}' }, '0071 334 ', '0071334'],
    ['left as it is while it is being typed', { regexp: '\\d{2,4}|\\d\\d-\\d\\d' }, '12-3', '12-3'],
    ['left as it is where signs belong to it', { maxLength: '10' }, '12-34/2026', '12-34/2026'],
    ['left too long', { maxLength: '10' }, '0071 3341 8055', '0071 3341 8055'],
  ])('that is copied in groups is %s', (_, described, copied, shown) => {
    const [field] = createServiceFields(one(described), false);
    expect(shownText(field, copied)).toBe(shown);
  });

  it.each([
    ['[0-9]', true],
    ['\\d', false],
  ])('gets the keypad of digits for the pattern %s: %s', (pattern, numberKeyboard) => {
    const [field] = createServiceFields(one({ mask: '##', definitions: `#:${pattern}` }), false);
    expect(field.numberKeyboard).toBe(numberKeyboard);
  });
});

const payment = step(
  [
    { name: 'COMISSION_AMOUNT', caption: 'Комиссия', displayType: 'READ_ONLY' },
    { name: 'AMOUNT', caption: 'Сумма', displayType: 'MANDATORY' },
    { name: 'ACC_ID' },
    { name: 'KIND', caption: 'Вид', listValues: { value: '2', label: 'Газ' } },
    { name: 'AGREE_RULES' },
  ],
  [
    { key: 'AMOUNT', value: '1500.25' },
    { key: 'KIND', value: '2' },
    { key: 'ACC_CURR', value: '810' },
    { key: 'ID', value: '7' },
  ],
);

describe('a step', () => {
  it('shows the sum last, and only that to change in a favourite', () => {
    const shown = (editMode: boolean) =>
      createServiceFields(payment, editMode).map(({ controlName, fakeDsbl }) => [controlName, fakeDsbl()]);
    expect(shown(false)).toEqual([
      ['KIND', false],
      ['AMOUNT', false],
      ['COMISSION_AMOUNT', true],
    ]);
    expect(shown(true)).toEqual([
      ['KIND', true],
      ['AMOUNT', false],
      ['COMISSION_AMOUNT', true],
    ]);
  });

  it("sends back all the bank's entries, and is invalid until the agreement is ticked", () => {
    const form = createServiceForm(payment);
    expect(form.valid).toBe(false);
    form.patchValue({ AGREE_RULES: true, AMOUNT: '1 600' });
    expect(form.valid).toBe(true);
    expect(prepareData(form, payment)).toMatchObject({ ID: '7', AMOUNT: '1600', AGREE_RULES: '1', ACC_CURR: '810' });
  });

  it('tells what is to be paid', () => {
    expect(serviceDetails(payment)).toEqual([
      { name: 'Вид', value: 'Газ' },
      { name: 'Сумма', value: '1500.25', currencyCode: '810' },
    ]);
  });

  it.each([
    [{ hasNext: 'true', nextAction: 'go', hasPrevious: 'true', previousAction: 'back' }, ['Назад', 'Дальше']],
    [{ hasNext: 'true' }, []],
    [{ hasNext: 'true', nextAction: 'go', controls: { action: 'x', label: 'Проверить' } }, ['Проверить']],
  ])('has buttons for %j', (answer, labels) => {
    expect(serviceControls(answer).map(({ label }) => label)).toEqual(labels);
  });
});

describe('a repeated payment', () => {
  const account = { name: 'ACCOUNT', caption: 'Лицевой счёт', displayType: 'MANDATORY', regexp: '\\d{7}' };
  const phone = { name: 'PHONE', displayType: 'MANDATORY', mask: '+7 (###) ###-####', definitions: '#:[0-9]' };
  const flat = { name: 'FLAT', caption: 'Квартира', displayType: 'MANDATORY' };
  const reading = { name: 'READING', caption: 'Показания счётчика', displayType: 'MANDATORY' };
  const birthday = { name: 'BIRTHDAY', caption: 'Дата рождения ребёнка', displayType: 'MANDATORY' };
  const month = { name: 'MONTH', caption: 'Оплачиваемый месяц' };
  const kind = {
    name: 'KIND',
    caption: 'Вид',
    listValues: [{ value: 2, label: 'Газ' } as never, { value: '3', label: 'Вода' }, { value: '4', label: 'Вода' }],
  };
  const ofKind = (value: string) => ({ additionalData: { list: { caption: 'Вид', value } } });
  const list = [
    { caption: 'Квартира', value: 12 },
    { caption: 'Договор', value: '5512807' },
  ];
  const ofLastMonth = [
    { caption: 'Показания счётчика', value: '4512' },
    { caption: 'Оплачиваемый месяц', value: '11' },
    { caption: 'Дата рождения ребёнка', value: '01.09.2015' },
  ];
  const filled = (
    fields: ServicePaymentField[],
    repeated: object,
    { entry, opens = true }: { entry?: { key: string; value: string }[]; opens?: boolean } = {},
  ) => createServiceForm(withRepeated(step(fields, entry), { ...repeated }, opens)).value;

  it.each<[string, ServicePaymentField[], object, object]>([
    ['its one number', [account], { number: '5512807' }, { ACCOUNT: '5512807' }],
    ['a phone', [phone], { number: '79055550318' }, { PHONE: '+7 (905) 555-0318' }],
    ['values by their names', [account, flat], { additionalData: { list } }, { ACCOUNT: null, FLAT: '12' }],
    ['a choice', [kind], ofKind('2'), { KIND: '2' }],
    ['a choice told by its label', [kind], ofKind('Газ'), { KIND: '2' }],
    ['no choice that is gone', [kind], ofKind('Свет'), { KIND: null }],
    ['no choice of two with one label', [kind], ofKind('Вода'), { KIND: null }],
    [
      'what stays from month to month',
      [reading, month, birthday],
      { additionalData: { list: ofLastMonth } },
      { READING: null, MONTH: null, BIRTHDAY: '01.09.2015' },
    ],
    ['no number of which it would keep a part', [phone], { number: '905555031812' }, { PHONE: null }],
    ['no number that may belong to either field', [account, phone], { number: '5512807' }, { ACCOUNT: null }],
  ])('has %s in the empty fields', (_, fields, repeated, values) => {
    expect(filled(fields, repeated)).toMatchObject(values);
  });

  it('has only values by their names in the forms that follow', () => {
    expect(filled([account], { number: '5512807' }, { opens: false })).toEqual({ ACCOUNT: null });
    expect(filled([flat], { additionalData: { list } }, { opens: false })).toEqual({ FLAT: '12' });
  });

  it('has account and sum, but nothing in place of what the bank told', () => {
    const fields = [{ name: 'ACC_ID' }, { name: 'AMOUNT' }, account];
    const repeated = { accId: '2001', amount: '650.00', number: '5512807' };
    const form = filled(fields, repeated, { entry: [{ key: 'ACCOUNT', value: '7000001' }] });
    expect(form).toEqual({ ACC_ID: '2001', AMOUNT: '650.00', ACCOUNT: '7000001' });
  });
});
