import { describe, expect, it, vi } from 'vitest';
import { DynamicFormService } from '@app/dynamic-forms/dynamic-form.service';
import type { DcDocumentRequest, DcField, DcFieldGroup, DcRecalcResult } from '../dc.types';
import { OpenDocument } from './open-document';
import { Recalculation } from './recalculation';

const field = (name: string, more: Partial<DcField> = {}): DcField => ({ name, visible: true, ...more });
const list = (...codes: string[]) => codes.map((code) => ({ code, caption: code.toUpperCase() }));

function open(...fieldGroups: DcFieldGroup[]) {
  const service = { createContextFunction: () => async () => [] };
  const document = new OpenDocument({ templateId: '5', fieldGroups }, service, new DynamicFormService());
  const at = (name: string, group = 0) => document.forms()[group].fields.find((one) => one.definition.name === name)!;
  return { document, at };
}

const valuesOf = ({ fieldGroups }: DcDocumentRequest) =>
  fieldGroups.map(({ fields }) => Object.fromEntries(fields.map(({ name, value }) => [name, value])));

describe('what is sent', () => {
  const fields = [
    field('a.b:c'),
    field('untouched'),
    field('cleared', { value: 'было' }),
    field('hidden', { value: 'h', visible: false }),
    field('switch', { type: 'LOGICAL' }),
    field('code', { type: 'VELTRANE_DIC', value: 'RU-1' }),
    field('found', { type: 'VELTRANE_DIC', componentType: 'CONTEXT' }),
    field('day', { type: 'DATE', value: '2027-03-05', properties: { mask: '####-##-##', definitions: '#:\\d' } }),
    field('time', { type: 'TIME', value: '14:30:00' }),
    field('scans', { type: 'ATTACH', attach: ['1', '2'].map((id) => ({ id, fileName: `${id}.pdf` })) }),
  ];
  const file = new File(['x'], 'new.pdf');
  const filled = () => {
    const { document, at } = open({ name: 'g', fields });
    at('a.b:c').control.setValue('текст');
    at('cleared').control.reset();
    at('switch').control.setValue(false);
    at('found').control.setValue({ value: 'x', caption: 'Икс' });
    at('scans').control.setValue([...(at('scans').control.value as []), { name: file.name, file }]);
    return document;
  };
  const entered = {
    ...{ 'a.b:c': 'текст', cleared: null, switch: 'false', code: 'RU-1', found: 'x' },
    ...{ day: '20270305', time: '14:30:00' },
  };

  it('to be signed: what the page shows, stored files by their ids', () => {
    const { request, uploads } = filled().order();
    expect(request.templateId).toBe('5');
    expect(valuesOf(request)).toEqual([{ ...entered, scans: ['1', '2'] }]);
    expect(uploads).toEqual([{ group: 'g', index: 0, field: 'scans', name: 'new.pdf', file }]);
  });

  it.each<[string, Partial<DcField>, unknown]>([
    ['a code that came as a number', { value: 5 }, '5'],
    ['no choice that the list lacks', { value: 'closed' }, null],
    ['but one that he could not make anew', { value: 'closed', readonly: true }, 'closed'],
    ['and one that a search has found', { value: 'closed', componentType: 'CONTEXT' }, 'closed'],
  ])('of a saved document: %s', (_, more, sent) => {
    const account = field('account', { type: 'VELTRANE_DIC', dicItems: list('5'), ...more });
    expect(valuesOf(open({ name: 'g', fields: [account] }).document.order().request)).toEqual([{ account: sent }]);
  });

  it.each<[string, Partial<DcField>, unknown[], unknown]>([
    ['a value that he has entered and cleared', {}, ['текст', null], null],
    ['stored files that he has removed', { type: 'ATTACH', attach: { id: '1', name: 'a' } }, [[]], []],
    ['a stored file that he has replaced', { type: 'ATTACH', attach: { id: '1', name: 'a' } }, [[{ file }]], []],
    ['new files alone', { type: 'ATTACH' }, [[{ file }]], undefined],
    ['stored files that came as the value', { type: 'ATTACH', value: [{ id: '1', name: 'a' }, 2] }, [], ['1', 2]],
    ['a stored file that came as its id', { type: 'ATTACH', value: '7' }, [], '7'],
  ])('for %s', (_, more, entries, sent) => {
    const { document, at } = open({ name: 'g', fields: [field('a', more)] });
    for (const entry of entries) at('a').control.setValue(entry);
    expect(valuesOf(document.order().request)).toEqual([{ a: sent }]);
  });

  it('for a recalculation: hidden values as well, files never', () => {
    expect(valuesOf(filled().checking().request)).toEqual([{ ...entered, hidden: 'h' }]);
  });
});

describe('copies of a block', () => {
  const fields = [
    field('fio', { value: 'Первый' }),
    field('scans', { type: 'ATTACH', attach: { id: '1', name: 'a' } }),
  ];

  it('stand behind it up to its limit, start empty, and are numbered anew when one goes', () => {
    const { document, at } = open(
      { name: 'end', order: 2, maxCount: 1 },
      { name: 'holder', order: 1, maxCount: 3, fields },
    );
    const links = () => document.forms().map((group) => document.addMoreDisplay(group));
    document.addMore(document.forms()[0]);
    expect(links()).toEqual([false, true, false]);
    document.addMore(document.forms()[1]);
    document.addMore(document.forms()[1]);
    expect(links()).toEqual([false, false, false, false]);
    at('fio', 2).control.setValue('Третий');

    document.removeForm(document.forms()[1]);
    const { request } = document.order();
    expect(request.fieldGroups.map(({ name, index }) => `${name} ${index}`)).toEqual(['holder 0', 'holder 1', 'end 0']);
    expect(valuesOf(request)).toEqual([{ fio: 'Первый', scans: '1' }, { fio: 'Третий', scans: [] }, {}]);
    expect(links()).toEqual([false, true, false]);
  });

  it('leave nothing of another block with the bank whose place they take', () => {
    const empty = [field('fio'), field('scans', { type: 'ATTACH' })];
    const { document, at } = open(...[0, 1].map((index) => ({ name: 'holder', index, fields: empty })));
    const attach = () => at('scans', 2).control.setValue([{ name: 'a', file: new File(['x'], 'a') }]);
    const add = () => {
      document.addMore(document.forms()[1]);
      attach();
    };
    const sent = () => valuesOf(document.order().request);
    add();
    expect(sent()).toEqual([{}, {}, { fio: null }]);
    // The bank may have the first one by now.
    attach();
    expect(sent()[2]).toEqual({ fio: null, scans: [] });
    document.removeForm(document.forms()[1]);
    expect(sent()).toEqual([{}, { fio: null, scans: [] }]);
    add();
    expect(sent()[2]).toEqual({ fio: null, scans: [] });
  });

  it('begin with the tab that the bank has proposed', () => {
    const tabs = { type: 'CUSTOM_DIC_COMBOBOX', componentType: 'TABBAR', dicItems: list('a', 'b') } as const;
    const { document, at } = open({ name: 'g', fields: [field('kind', { ...tabs, selectedItem: list('b')[0] })] });
    at('kind').control.setValue('a');
    document.checking().apply({ fieldGroups: { name: 'g', fields: [field('kind', tabs)] } });
    document.addMore(document.forms()[0]);
    expect(at('kind', 1).config.tabs.selectedItem?.code).toBe('b');
  });

  it.each<[string, Partial<DcFieldGroup>]>([
    ['has no field to show', { fields: [field('fio', { visible: false })] }],
    ['may stand nowhere else', { fields, maxCount: 0 }],
  ])('are not offered while the block %s', (_, more) => {
    const { document } = open({ name: 'holder', ...more });
    expect(document.addMoreDisplay(document.forms()[0])).toBe(false);
  });

  it('look as the bank has left the block, but change on their own', () => {
    const { document, at } = open({ name: 'holder', fields });
    const tell = (index: number, mandatory: boolean) =>
      document.checking().apply({ fieldGroups: { name: 'holder', index, fields: [{ name: 'fio', mandatory }] } });
    tell(0, true);
    document.addMore(document.forms()[0]);
    expect(document.validate()).toBe(false);
    tell(1, false);
    expect([document.validate(), at('fio').config.visual.mandatory()]).toEqual([true, true]);
  });
});

it.each<[string, Partial<DcField>, Partial<DcField>, boolean]>([
  ['another price', { value: '0' }, { value: '500' }, true],
  ['a price that was hidden', { value: '500', visible: false }, {}, true],
  ['the same price as a number', { value: '500' }, { value: 500 }, false],
  ['a hidden value', { value: '0', visible: false }, { value: '500', visible: false }, false],
  ['a further empty field', { visible: false }, {}, false],
  ['"false" for an untouched switch', { type: 'LOGICAL' }, { value: 'false' }, false],
])("whether the page shows something new after the bank's answer: %s", (_, before, told, isNew) => {
  const { document } = open({ name: 'g', fields: [field('a', before)] });
  const changedField = document.watchShown();
  document.checking().apply({ fieldGroups: { name: 'g', fields: [field('a', told)] } });
  expect(!!changedField()).toBe(isNew);
});

describe('a recalculation', () => {
  function start(fields = [field('a'), field('b')]) {
    const { document, at } = open({ name: 'g', fields }, { name: 'h', fields: [field('a')] });
    const asked: PromiseWithResolvers<DcRecalcResult>[] = [];
    const tell = vi.fn();
    const ask = () => asked[asked.push(Promise.withResolvers()) - 1].promise;
    const recalculation = new Recalculation(document, ask, tell);
    const pause = () => new Promise((resolve) => setTimeout(resolve));
    return {
      ...{ at, asked, tell, recalculation },
      enter: (name: string, value: unknown, group = 0) => {
        at(name, group).control.setValue(value);
        recalculation.request();
      },
      answer: (place: number, told: DcField[] = [], absError?: string) => {
        asked[place].resolve({ fieldGroups: [{ name: 'g', index: 0, fields: told }], absError });
        return pause();
      },
      fail: (place: number) => {
        asked[place].reject({ errorText: 'Нет связи' });
        return pause();
      },
    };
  }

  it('is asked for once for each set of values, also when one was only cleared', () => {
    const { asked, enter } = start();
    enter('a', ['1']);
    enter('a', ['1']);
    expect(asked).toHaveLength(1);
    enter('a', null);
    expect(asked).toHaveLength(2);
    enter('a', ['1'], 1);
    expect(asked).toHaveLength(3);
  });

  it("ends though the bank changes a value in each answer, but never skips the customer's input", async () => {
    const { at, asked, recalculation, enter, answer } = start();
    const stamp = (place: number) => answer(place, [field('b', { value: `stamp ${place}` })]);
    enter('a', '1');
    for (const place of [0, 1, 2, 3]) await stamp(place);
    expect([await recalculation.settled(), asked.length]).toEqual([true, 4]);

    enter('a', '2');
    for (const place of [4, 5, 6]) await stamp(place);
    at('a').control.setValue('3');
    await stamp(7);
    expect(asked).toHaveLength(9);
  });

  it('counts only as the answer to the latest request, and leaves what was entered since', async () => {
    const { at, enter, answer } = start();
    enter('a', '1');
    enter('a', '2');
    at('a').control.setValue('3');
    await answer(1, [field('a', { value: '2' }), field('b', { value: 'из 2' })]);
    await answer(0, [field('b', { value: 'из 1', visible: false })]);
    expect([at('a').control.value, at('b').control.value]).toEqual(['3', 'из 2']);
    expect(at('b').config.visual.hideBySetting()).toBe(false);
  });

  it('is asked for by the order itself where an entry has asked for none', async () => {
    const { at, asked, recalculation, answer } = start([field('kind', { value: 1 }), field('price')]);
    expect([await recalculation.settled(), asked.length]).toEqual([true, 0]);
    at('kind').control.setValue('2');
    const tap = recalculation.settled();
    await answer(0, [field('price', { value: '900' })]);
    expect(at('price').control.value).toBe('900');
    await answer(1);
    expect(await tap).toBe(true);
  });

  it('leaves the entry that a search has found when the bank repeats its code as a number', async () => {
    const { at, enter, answer } = start([field('town', { type: 'VELTRANE_DIC', componentType: 'CONTEXT' })]);
    const found = { value: '31', caption: 'Псков' };
    enter('town', found);
    await answer(0, [field('town', { value: 31, dicItems: [] })]);
    expect(at('town').control.value).toBe(found);
  });

  it('is asked for again after a failure, also about values whose answer was dropped', async () => {
    const { asked, enter, answer, fail } = start();
    enter('a', '1');
    enter('a', '2');
    await answer(0);
    await fail(1);
    enter('a', '1');
    expect(asked).toHaveLength(3);
  });

  it('fails the order that waits for it, unless the entries are back at those that the bank last answered', async () => {
    const { asked, recalculation, enter, answer, fail } = start();
    enter('a', '1');
    await answer(0);
    enter('a', '2');
    await fail(1);
    const tap = recalculation.settled().catch((error: unknown) => error);
    await fail(2);
    expect(await tap).toEqual({ errorText: 'Нет связи' });
    enter('a', '1');
    expect([await recalculation.settled(), asked.length]).toEqual([true, 3]);
  });

  it('empties a choice that the new list lacks, but neither what a search has found nor a read-only one', async () => {
    const choice = { type: 'VELTRANE_DIC', value: 'x', dicItems: list('x', 'y') } as const;
    const names = ['gone', 'same', 'found', 'fixed'];
    const { at, recalculation, answer } = start([
      field('gone', choice),
      field('same', choice),
      field('found', { ...choice, componentType: 'CONTEXT' }),
      field('fixed', { ...choice, readonly: true }),
    ]);
    recalculation.request();
    await answer(0, [
      field('gone', { value: 'x', dicItems: list('z') }),
      field('same'),
      field('found', { dicItems: list('z') }),
      field('fixed', { dicItems: [] }),
    ]);
    expect(names.map((name) => at(name).control.value)).toEqual([null, 'x', 'x', 'x']);
    const captions = names
      .map((name) => at(name).config.select.items())
      .map((items) => items.map((one) => one.caption));
    expect(captions).toEqual([['Z'], ['X', 'Y'], ['X', 'Z'], ['X']]);
  });

  it("goes on until the bank's own values have settled, tells a problem once, and stops a tap that waits", async () => {
    const { asked, tell, recalculation, enter, answer } = start();
    enter('a', '1');
    const settled = vi.fn();
    void recalculation.settled().then(settled);
    await answer(0, [field('b', { value: ['цена'] })], 'Слишком много');
    expect(settled).not.toHaveBeenCalled();
    await answer(1, [field('b', { value: ['цена'] })], 'Слишком много');
    expect([asked.length, tell.mock.calls, settled.mock.calls]).toEqual([2, [['Слишком много']], [[false]]]);
    expect(await recalculation.settled()).toBe(true);
  });
});
