import { Validators } from '@angular/forms';
import { describe, expect, it } from 'vitest';
import type { FieldSetup, SelectItem } from '@app/dynamic-forms/field-config.types';
import { showForm } from '../../../testing/dynamic-form';
import { press } from '../../../testing/keyboard';

const options = [
  { value: '495', caption: 'Москва +7 (495)' },
  { value: '812', caption: 'Санкт-Петербург [СПб]' },
];

async function showAutocomplete(setup: Partial<FieldSetup> = {}) {
  const form = await showForm([
    { name: 'town', component: { type: 'autocomplete', title: 'Город' }, options, ...setup },
  ]);
  return { ...form, offered: () => form.texts('[role=listbox]:not([inert]) [role=option]') };
}

describe('the autocomplete of the web fields', () => {
  it.each([
    ['моск', [0]],
    ['+7 (4', [0]],
    ['т-п', [1]],
    ['[', [1]],
    ['.', []],
    ['\\', []],
    ['с', [0, 1]],
  ])('takes %j literally, and the form holds it', async (text, rows) => {
    const { type, offered, control } = await showAutocomplete();
    await type(text);
    expect([offered(), control.value]).toEqual([rows.map((row) => options[row].caption), text]);
  });

  it('opens on a tap, shows the caption of a pick and holds its value', async () => {
    const { line, settle, tap, offered, control } = await showAutocomplete({ filterBy: 'value' });
    line().click();
    await settle();
    await tap('Москва');
    line().blur();
    expect([line().value, control.value, control.valid, offered()]).toEqual([options[0].caption, '495', true, []]);
  });

  it.each([
    ['nothing', [], true],
    ['something', options, false],
  ])('with %s to offer, a tap marks it as touched or not', async (_, offered, touched) => {
    const { line, control } = await showAutocomplete({ options: offered });
    line().click();
    expect(control.touched).toBe(touched);
  });

  it.each([
    [undefined, '812', options[1].caption],
    ['value', '812', '812'],
    [undefined, 'Тверь', 'Тверь'],
    [undefined, null, ''],
  ])('searching by %s shows the written %j as %j', async (filterBy, value, shown) => {
    const { line, control, settle } = await showAutocomplete({ filterBy, value: '495' });
    expect(control.touched).toBe(false);
    control.setValue(value);
    await settle();
    expect([line().value, control.dirty]).toEqual([shown, false]);
  });

  it('flags a text that fits nothing when it is left, also by Enter, until the customer comes back', async () => {
    const { line, type, tap, texts, control, events, settle } = await showAutocomplete();
    line().focus();
    await type('Тверь');
    press(line(), 'Enter');
    await settle();
    expect([control.errors, texts('.hint')]).toEqual([{ incorrect: true }, ['Выберите значение из списка']]);
    expect(events.map(({ eventType, data }) => `${eventType} ${data}`)).toEqual([
      'focus false',
      'blur true',
      'enter-key false',
    ]);
    line().focus();
    expect(control.errors).toBeNull();
    await type('Мо');
    await tap('Москва');
    expect(texts('.hint')).toEqual([]);
  });

  it('stays invalid while it is required and empty, also after focus and blur', async () => {
    const { line, control } = await showAutocomplete({ validators: [Validators.required] });
    line().focus();
    line().blur();
    expect(control.errors).toEqual({ required: true });
  });

  it('offers only the newest answer of the bank, and keeps it when the next search fails', async () => {
    const answers: ((items: SelectItem[] | Promise<never>) => void)[] = [];
    const { type, offered, settle } = await showAutocomplete({
      filterFunction: () => new Promise((answer) => answers.push(answer)),
    });
    const answer = async (search: number, items: SelectItem[] | Promise<never>) => {
      answers[search](items);
      await new Promise((done) => setTimeout(done));
      await settle();
    };
    await type('Т');
    await type('Тв');
    await answer(1, [{ value: '1', caption: 'Тверь' }]);
    await answer(0, [{ value: '2', caption: 'Тверская' }]);
    await type('Тве');
    await answer(2, Promise.reject(new Error('offline')));
    expect(offered()).toEqual(['Тверь']);
  });

  it.each<Partial<FieldSetup>>([{ disabled: true }, { visual: { visualDisabled: true } }])(
    'stays shut with %j',
    async (setup) => {
      const { all, line, offered, settle } = await showAutocomplete(setup);
      all('.field')[0].click();
      await settle();
      expect([line().disabled, offered()]).toEqual([true, []]);
    },
  );
});
