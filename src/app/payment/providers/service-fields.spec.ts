import { describe, expect, it } from 'vitest';
import { shownText } from '@app/documents/shared/payment-form/shown-text';
import type { ServicePaymentField } from '../service-payment.types';
import { createServiceFields, createServiceForm, prepareData, serviceControls, serviceDetails } from './service-fields';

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

  it.each([
    [{ type: 'LONG', displayType: 'READ_ONLY' }, '007133418', '007133418'],
    [{ type: 'INTEGER' }, '007133418', '007133418'],
    [{ type: 'DECIMAL' }, '0125,478', '0125.478'],
    [{ type: 'INTEGER', ...template }, '1234', '12-34'],
  ])('is no sum when it is another number: %j', (described, value, shown) => {
    const [field] = createServiceFields(one(described), false);
    expect([field.type, shownText(field, value)]).toEqual(['input', shown]);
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
