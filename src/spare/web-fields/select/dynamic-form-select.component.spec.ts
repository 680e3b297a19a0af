import { TestBed } from '@angular/core/testing';
import { describe, expect, it, vi } from 'vitest';
import type { FieldSetup } from '@app/dynamic-forms/field-config.types';
import { showForm } from '../../../testing/dynamic-form';
import { press } from '../../../testing/keyboard';
import { SelectionOptionsService } from './selection-options.service';

const options = [
  { value: 'RUR', caption: 'Рубли', description: '10', additionalDescription: '₽' },
  { value: 'USD', caption: 'Доллары' },
  { value: '', caption: 'Любая' },
];

async function showSelect(setup: Partial<FieldSetup> = {}) {
  const form = await showForm([
    { name: 'currency', component: { type: 'select', title: 'Валюта' }, options, ...setup },
  ]);
  const [box] = form.all('[role=combobox]');
  return {
    ...form,
    box,
    shown: () => box.textContent.trim(),
    isOpen: () => !form.all('[role=listbox]')[0].hasAttribute('inert'),
    active: () => form.all('[role=option]').findIndex(({ id }) => id === box.getAttribute('aria-activedescendant')),
    async keys(...keys: string[]) {
      keys.forEach((key) => press(box, key));
      await form.settle();
    },
    async click(element: HTMLElement) {
      element.click();
      await form.settle();
    },
  };
}

describe('the select of the web fields', () => {
  it.each([
    ['USD', 'Доллары'],
    ['EUR', 'Введите данные'],
    ['', 'Введите данные'],
    [0, 'Введите данные'],
  ])('shows the written %j as "%s"', async (value, text) => {
    const { control, shown, settle } = await showSelect({ value: 'RUR' });
    control.setValue(value);
    await settle();
    expect([shown(), control.dirty]).toEqual([text, false]);
  });

  it('names the value that its control holds when the entries come later', async () => {
    const { config, shown, settle } = await showSelect({ value: 'USD', options: [] });
    config.select.items.set(options);
    await settle();
    expect(shown()).toBe('Доллары');
  });

  it('takes a tapped entry, closes and publishes it; the empty entry clears the choice', async () => {
    const { box, click, tap, isOpen, shown, control, config, texts } = await showSelect();
    await click(box);
    expect([isOpen(), control.touched, texts('.description')]).toEqual([true, true, ['10 ₽']]);
    await tap('Доллары');
    expect([isOpen(), shown(), control.value]).toEqual([false, 'Доллары', 'USD']);
    expect(TestBed.inject(SelectionOptionsService).SelectedOption.value).toEqual({ item: options[1], config });
    await click(box);
    await tap('Любая');
    expect([shown(), control.value]).toEqual(['Введите данные', null]);
  });

  it('gives the form a text, also where the entry has a number', async () => {
    const { box, click, tap, shown, control } = await showSelect({ options: [{ value: 5 as never, caption: 'Пять' }] });
    await click(box);
    await tap('Пять');
    expect([shown(), control.value]).toEqual(['Пять', '5']);
  });

  it('closes on a second tap and on a tap beside it', async () => {
    const { box, click, isOpen } = await showSelect();
    for (const target of [box, document.body]) {
      await click(box);
      expect(isOpen()).toBe(true);
      await click(target);
      expect(isOpen()).toBe(false);
    }
  });

  it.each([
    [[], 1],
    [['ArrowDown', 'Down'], 0],
    [['ArrowUp', 'Up'], 2],
    [['Home', 'Home'], 0],
    [['End', 'End', 'д'], 2],
  ])('opens at its value, and the keys %j lead to row %i', async (pressed, row) => {
    const { keys, active } = await showSelect({ value: 'USD' });
    await keys('Enter', ...pressed);
    expect(active()).toBe(row);
  });

  it('keeps its value on Escape and takes the active row on Enter', async () => {
    const { keys, control, isOpen } = await showSelect({ value: 'USD' });
    await keys(' ', 'Home', 'Escape');
    expect([isOpen(), control.value]).toEqual([false, 'USD']);
    await keys(' ', 'Home', 'Enter');
    expect([isOpen(), control.value]).toEqual([false, 'RUR']);
  });

  it.each<[string, Partial<FieldSetup>]>([
    ['disabled', { disabled: true }],
    ['read-only', { visual: { visualDisabled: true } }],
    ['without entries', { options: [] }],
  ])('changes nothing while it is %s', async (_name, setup) => {
    const { box, click, keys, control, isOpen } = await showSelect(setup);
    await click(box);
    expect(isOpen()).toBe(false);
    await keys('Enter', 'ArrowDown', 'End', 'Enter');
    expect(control.dirty).toBe(false);
  });

  it('shows markup of the bank, cleaned', async () => {
    const trap = '<img src="x" onerror="alert(1)">';
    const { all, texts } = await showSelect({
      value: '1',
      options: [
        { value: '1', caption: '<u>', additionalCaption: `<b>Карта</b>${trap}`, unicode: `<i>\\u20bd</i>${trap}` },
      ],
    });
    await vi.waitFor(() => expect(texts('b, i, u')).toEqual(['Карта', '₽']));
    expect(all('[onerror]')).toEqual([]);
  });
});
