import { Validators } from '@angular/forms';
import { describe, expect, it } from 'vitest';
import type { FieldSetup, MultiSelectSettings } from '@app/dynamic-forms/field-config.types';
import { showForm } from '../../../testing/dynamic-form';

async function show(...setups: FieldSetup[]) {
  const shown = await showForm(setups);
  const boxes = (): HTMLInputElement[] => shown.all('input');
  const captionOf = (box: HTMLInputElement): string => box.closest('label')!.textContent.trim();
  return {
    ...shown,
    marked: (): string[] =>
      boxes()
        .filter((box) => box.checked)
        .map(captionOf),
    async choose(caption: string): Promise<void> {
      boxes()
        .find((box) => captionOf(box) === caption)!
        .closest('label')!
        .click();
      await shown.settle();
    },
    async set(value: unknown): Promise<void> {
      shown.control.setValue(value);
      await shown.settle();
    },
  };
}

describe('the checkbox of the web fields', () => {
  const checkbox: FieldSetup = { name: 'a.b', component: { type: 'checkbox', title: 'Согласен' } };

  it('gives the form yes and no in turn', async () => {
    const { choose, control } = await show(checkbox);
    await choose('Согласен');
    expect([control.value, control.touched]).toEqual([true, true]);
    await choose('Согласен');
    expect(control.value).toBe(false);
  });

  it.each([
    [1, true],
    ['true', true],
    ['false', false],
    [0, false],
    ['', false],
  ])('shows the written %j as %j and leaves it as it is', async (value, ticked) => {
    const { set, line, control } = await show({ ...checkbox, value: !ticked });
    await set(value);
    expect([line().checked, control.value, control.dirty]).toEqual([ticked, value, false]);
  });

  it('shows no tick that the form has taken back', async () => {
    const { choose, control, marked } = await show(checkbox);
    control.valueChanges.subscribe((value) => value && control.setValue(false));
    await choose('Согласен');
    expect(marked()).toEqual([]);
  });

  it('takes no tap while it is read-only', async () => {
    const { choose, control } = await show({ ...checkbox, value: true, visual: { visualDisabled: true } });
    await choose('Согласен');
    expect(control.value).toBe(true);
  });
});

describe('the radio group of the web fields', () => {
  const radios = ['Лично', 'Почтой', 'Курьером'].map((label, index) => ({ label, value: `${index}`, chosen: false }));
  const group: FieldSetup = { name: 'way', value: '0', radios, component: { type: 'radioGroup', title: 'Доставка' } };

  it('gives the form the chosen value, and moves the mark of the configuration', async () => {
    const { choose, control, config, marked } = await show(group);
    await choose('Почтой');
    expect([control.value, control.touched, marked()]).toEqual(['1', true, ['Почтой']]);
    expect(config.radioGroup.items().map(({ chosen }) => chosen)).toEqual([false, true, false]);
  });

  it.each([
    ['2', ['Курьером']],
    [{ value: '1' }, ['Почтой']],
    ['', []],
    [null, []],
    ['7', []],
  ])('shows the written %j as %j', async (value, shown) => {
    const { set, marked, control } = await show(group);
    await set(value);
    expect([marked(), control.dirty]).toEqual([shown, false]);
  });

  it('shows no choice that the form has taken back', async () => {
    const { choose, control, marked } = await show(group);
    control.valueChanges.subscribe((value) => value !== '0' && control.setValue('0'));
    await choose('Почтой');
    expect(marked()).toEqual(['Лично']);
  });

  it('keeps its choice beside a group with the same values', async () => {
    const { marked } = await show(group, { ...group, name: 'other' });
    expect(marked()).toEqual(['Лично', 'Лично']);
  });

  it('is only a title until its items come', async () => {
    const { element, config, marked, settle } = await show({ ...group, radios: [], validators: [Validators.required] });
    expect(element.textContent.trim()).toBe('Доставка*');
    config.radioGroup.items.set(radios);
    await settle();
    expect(marked()).toEqual(['Лично']);
  });
});

describe('the list of choices of the web fields', () => {
  const items = ['А', 'Б', 'В'].map((caption, index) => ({ caption, value: `${index}` }));
  const secondChosen = items.map((item, index) => ({ ...item, chosen: index === 1 }));

  async function open(type: 'checkboxSelect' | 'radioSelect', multiSelect: MultiSelectSettings, value?: unknown) {
    const shown = await show({ name: 'kinds', value, multiSelect, component: { type } });
    await shown.tap('');
    return shown;
  }

  it.each([
    ['checkboxSelect', { items: secondChosen }, null, ['1'], ['Б']],
    ['checkboxSelect', { items, firstItem: { chosen: true } }, null, ['0', '1', '2'], ['Все', 'А', 'Б', 'В']],
    ['checkboxSelect', { items: secondChosen }, ['2'], ['2'], ['В']],
    ['checkboxSelect', { items: [{ caption: 'А', value: 7, chosen: true }] }, null, ['7'], ['А']],
    ['checkboxSelect', { items: secondChosen }, [], [], []],
    ['checkboxSelect', {}, null, null, []],
    ['radioSelect', { items: secondChosen }, null, '1', ['Б']],
    ['radioSelect', { items }, null, null, []],
  ] as const)('%s, start %#: shows what the form holds', async (type, settings, value, held, shown) => {
    const { control, marked } = await open(type, settings, value);
    expect([control.value, marked()]).toEqual([held, shown]);
  });

  it('gives the form a list in the order of the items, all of them, or an empty one', async () => {
    const { choose, control, marked } = await open('checkboxSelect', { items, firstItem: { name: 'Любые' } });
    await choose('В');
    await choose('А');
    expect(control.value).toEqual(['0', '2']);
    await choose('Б');
    expect(marked()).toEqual(['Любые', 'А', 'Б', 'В']);
    await choose('Любые');
    expect([control.value, marked()]).toEqual([[], []]);
  });

  it('as a single choice gives one value, and a list only for all', async () => {
    const { choose, control, marked } = await open('radioSelect', { items, firstItem: {} });
    await choose('Все');
    expect([control.value, marked()]).toEqual([['0', '1', '2'], ['Все']]);
    await choose('Б');
    expect([control.value, marked()]).toEqual(['1', ['Б']]);
  });

  it('follows what the form writes, without writing it back', async () => {
    const { control, marked, settle, texts } = await open('checkboxSelect', { items: secondChosen });
    control.reset();
    await settle();
    expect([control.value, control.dirty, marked(), texts('button')]).toEqual([null, false, [], ['Ничего не выбрано']]);
  });

  it.each([{ disabled: true }, { visual: { visualDisabled: true } }])('stays shut with %j', async (locked) => {
    const { tap, all } = await show({
      name: 'kinds',
      multiSelect: { items },
      component: { type: 'radioSelect' },
      ...locked,
    });
    await tap('');
    expect(all('input')).toEqual([]);
  });
});
