import { describe, expect, it } from 'vitest';
import { showForm } from '../../../testing/dynamic-form';

const items = ['a', 'b', 'c'].map((code) => ({ code, caption: code.toUpperCase() }));

async function show(selected?: string, value?: string) {
  const tabs = { items, caption: 'Select date', selectedItem: selected ? { code: selected } : undefined };
  const page = await showForm([{ name: 'kind', value, component: { type: 'tabBar' }, tabs }]);
  return { ...page, state: () => [page.texts('[aria-selected=true]').join(), page.control.value] };
}

describe('the web field of tabs', () => {
  it.each([
    ['b', undefined, ['B', 'b']],
    ['unknown', undefined, ['A', 'a']],
    [undefined, undefined, ['A', 'a']],
    ['b', 'c', ['C', 'c']],
  ])('with %s selected and %s in the form starts at %j', async (selected, value, start) => {
    const { state, texts } = await show(selected, value);
    expect(state()).toEqual(start);
    expect(texts('h3')).toEqual(['Выберите дату']);
  });

  it('writes what is tapped, follows its control, and stays as it is when it is read-only', async () => {
    const { state, tap, control, config, settle, events } = await show();
    await tap('C');
    expect(state()).toEqual(['C', 'c']);
    control.reset();
    await settle();
    expect(state()).toEqual(['', null]);
    await tap('C');
    config.visual.visualDisabled.set(true);
    await settle();
    await tap('A');
    expect([state(), events]).toEqual([['C', 'c'], []]);
  });

  it('writes nothing without tabs', async () => {
    const { control } = await showForm([{ name: 'kind', component: { type: 'tabBar' } }]);
    expect(control.value).toBeFalsy();
  });
});
