import { type FormArray, Validators } from '@angular/forms';
import { describe, expect, it } from 'vitest';
import { DynamicFormService } from './dynamic-form.service';
import { fieldConfig, type FieldSetup } from './field-config.types';

const service = new DynamicFormService();
const input = (name: string, more: Partial<FieldSetup> = {}) =>
  fieldConfig({ name, component: { type: 'input' }, ...more });

describe('a form', () => {
  it('has a control for each field but buttons, and of two with one name the first', () => {
    const form = service.generateFormGroup([
      fieldConfig({ name: 'go', component: { type: 'button' } }),
      input('a.b:c', { value: 'A', disabled: true }),
      input('list', {
        component: { type: 'formarray', formArrayFields: [input('x', { value: 1 }), input('y')] },
        validators: [Validators.minLength(2)],
      }),
      input('list', { value: 'too late' }),
    ]);
    expect(form.getRawValue()).toEqual({ 'a.b:c': 'A', list: [{ x: 1, y: null }] });
    expect(service.getFormField(form, 'a.b:c')?.disabled).toBe(true);
    expect((form.controls['list'] as FormArray).hasError('minlength')).toBe(true);

    for (const name of ['a.b:c', 'toString']) service.clearValue(form, name);
    expect(form.controls['a.b:c'].value).toBe('');
  });

  it('starts with the stored files that have a name and an id', () => {
    const files = [{ id: '1', name: 'a.pdf' }, { id: '2', fileName: 'b.pdf' }, { id: '3' }, { id: '', name: 'c.pdf' }];
    const form = service.generateFormGroup([
      input('scans', { component: { type: 'attachment' }, attachment: { files } }),
    ]);
    expect(form.value.scans).toEqual([
      { name: 'a.pdf', file: files[0] },
      { name: 'b.pdf', file: files[1] },
    ]);
  });
});

describe('lists of choices', () => {
  it('have texts for values', () => {
    const records = [{ code: '643', name: 'Рубль', sign: '₽' }];
    expect(service.generateItemsForSelect(records, 'code', 'name', 'sign')).toEqual([
      { ...records[0], value: '643', caption: 'Рубль', description: '₽' },
    ]);
    expect(service.generateItemsForRadioGroup(records, 'code', 'name')).toEqual([
      { value: '643', label: 'Рубль', chosen: false },
    ]);
  });

  it('name a card by its own number, and treat its name as plain text', () => {
    const card = { id: '7', alias: '<b>Моя', productType: 'card', cardNumber: '12345678', number: '40817' };
    expect(service.generateProductItemsWithPreparing([{ ...card, balance: 1234.5, currency: '810' }])).toEqual([
      {
        value: '7',
        caption: '<b>Моя *5678',
        description: '1 234.50',
        additionalDescription: '₽',
        number: '40817',
        additionalCaption: '&#60;b&#62;Моя *5678 <span class="additionalCaption">(1 234.50 ₽)</span>',
      },
    ]);
  });
});

it.each<[[number, number, number][], number[]]>([
  [[], []],
  [[[0, 10, 5]], [0, 5, 10]],
  [[[0.7, 1.1, 0.1]], [0.7, 0.8, 0.9, 1, 1.1]],
  [
    [
      [0, 10, 4],
      [10, 30, 10],
    ],
    [0, 4, 8, 10, 20, 30],
  ],
  [
    [
      [0, 10, 0],
      [10, 20, -1],
    ],
    [0, 10, 20],
  ],
])('a slider over %j has the values %j', (ranges, values) => {
  expect(service.calculateSliderValues(ranges.map(([from, to, step]) => ({ interval: [from, to], step })))).toEqual(
    values,
  );
});

it('changes the configuration of that name alone', () => {
  const configs = [input('a'), input('b')];
  const state = () =>
    configs.map(({ visual, select }) => [visual.visualDisabled(), visual.hide(), select.items().length]);
  for (const name of ['b', 'nobody']) {
    service.disableControl(configs, name);
    service.hideControl(configs, name);
    service.setSelectItems(configs, name, [{ value: '1', caption: 'Один' }]);
  }
  expect(state()).toEqual([
    [false, false, 0],
    [true, true, 1],
  ]);
  service.enableControl(configs, 'b');
  service.showControl(configs, 'b');
  service.cleanSelectItems(configs, ['b']);
  expect(state()[1]).toEqual([false, false, 0]);
});
