import type { PaymentFormFieldSetup } from '@app/documents/payment-form.types';
import { describe, expect, it } from 'vitest';
import { openEditor } from '../../../../testing/step-editor';

const fields = (...names: string[]): PaymentFormFieldSetup[] =>
  names.map((name) => ({ controlName: name, type: 'input', title: name }));

describe('ModalPaymentFormComponent', () => {
  const footer = (element: HTMLElement) =>
    ['.count', '.go'].map((part) => element.querySelector(`footer ${part}`)?.textContent.trim());

  it('names the step, and finishes on the last one', async () => {
    const { element, tap, closed } = await openEditor(fields('a', 'b', 'c'), { firstStep: 2 });
    expect(footer(element)).toEqual(['2 из 3', 'Продолжить']);
    await tap('Продолжить');
    expect(footer(element)).toEqual(['3 из 3', 'Готово']);
    await tap('Готово');
    expect(closed).toEqual(['complete']);
  });

  it('passes over what cannot be filled in, both ways', async () => {
    const { editor, form, fields: records } = await openEditor(fields('a', 'b', 'c', 'd', 'e'), { firstStep: 2 });
    form.controls['c'].disable();
    records[3].fakeDsbl.set(true);
    editor.takeStep('forward');
    expect(editor.step()).toBe(5);
    editor.takeStep('forward');
    expect(editor.step()).toBe(5);
    editor.takeStep('back');
    expect(editor.step()).toBe(2);
  });

  it('is finished by "Продолжить" where nothing further can be filled in', async () => {
    const { editor, form, closed, tap } = await openEditor(fields('a', 'b'));
    form.controls['b'].disable();
    editor.takeStep('forward');
    expect([editor.step(), closed]).toEqual([1, []]);
    await tap('Продолжить');
    expect(closed).toEqual(['complete']);
  });

  it('empties the field in view alone', async () => {
    const { tap, form, closed } = await openEditor(fields('a', 'b'), { firstStep: 2, values: { a: '1', b: '2' } });
    await tap('Сбросить');
    expect([form.value, form.controls['b'].touched, closed]).toEqual([{ a: '1', b: null }, true, ['clear']]);
  });

  it('empties it also of a word that the keyboard ends as the line loses the focus', async () => {
    const { line, tap, value } = await openEditor([{ controlName: 'a', type: 'input' }], { values: { a: '1' } });
    line().addEventListener('blur', () => line().dispatchEvent(new Event('input')));
    await tap('Сбросить');
    expect(value()).toBeNull();
  });

  it('keeps what was filled in when the back key follows "Применить"', async () => {
    const { editor, tap, value, closed } = await openEditor(fields('a'), { values: { a: '1' } });
    await tap('Применить');
    editor.clear();
    expect([value(), closed]).toEqual(['1', ['complete']]);
  });

  it('keeps a disabled field and stays open', async () => {
    const { tap, form, closed, value } = await openEditor(fields('a'), { values: { a: '1' } });
    form.controls['a'].disable();
    await tap('Сбросить');
    expect([value(), closed]).toEqual(['1', []]);
  });

  it.each([
    ['', {}],
    [' while the keyboard has its capitals on', { shiftKey: true }],
    [' while it still puts a word together', { isComposing: true }],
  ])('goes on at Enter, also from a long text%s', async (_, state) => {
    const { editor, line } = await openEditor([{ controlName: 'a', type: 'textarea' }, ...fields('b')]);
    const enter = new KeyboardEvent('keydown', { key: 'Enter', ...state, bubbles: true, cancelable: true });
    line().dispatchEvent(enter);
    expect([editor.step(), enter.defaultPrevented]).toEqual([2, true]);
  });

  it.each<[string, PaymentFormFieldSetup['type'], string]>([
    ['the line', 'input', 'INPUT'],
    ['the title of a list', 'select', 'H2'],
    ['a box to tick', 'checkbox', 'INPUT'],
    ['a longer text, which the keyboard would hide, as a whole', 'textarea', 'DIV'],
  ])('gives the focus to %s of the next step', async (_, type, focused) => {
    const { element, editor, settle } = await openEditor([...fields('a'), { controlName: 'b', title: 'b', type }]);
    editor.continue();
    await settle();
    expect(document.activeElement?.tagName).toBe(focused);
    expect(element.querySelector('.body')?.contains(document.activeElement)).toBe(true);
  });

  it('follows fields that the screen hides and adds', async () => {
    const { element, fields: records, list, settle } = await openEditor(fields('a', 'b', 'c'));
    records[1].isHidden.set(true);
    await settle();
    expect(footer(element)[0]).toBe('1 из 2');
    list.set([records[0]]);
    await settle();
    expect(footer(element)).toEqual(['1 из 1', 'Готово']);
  });

  it('stays with its field when the screen hides or shows one before it, and goes on from there', async () => {
    const { element, fields: records, settle, tap } = await openEditor(fields('a', 'b', 'c', 'd'), { firstStep: 2 });
    const inView = () => [footer(element)[0], element.querySelector('label')?.textContent];
    records[0].isHidden.set(true);
    await settle();
    expect(inView()).toEqual(['1 из 3', 'b']);
    await tap('Продолжить');
    records[0].isHidden.set(false);
    await settle();
    expect(inView()).toEqual(['3 из 4', 'c']);
  });

  it('keeps the focus and the text of a line that the bank fills in and locks meanwhile', async () => {
    const { element, fields: records, form, settle, tap, closed } = await openEditor(fields('a', 'b'));
    form.controls['a'].setValue('Галина');
    records[0].fakeDsbl.set(true);
    await settle();
    expect(document.activeElement).toBe(element.querySelector('.body'));
    await tap('Сбросить');
    expect([form.value, closed]).toEqual([{ a: 'Галина', b: null }, ['clear']]);
  });

  it('leads back when the screen has taken the step away', async () => {
    const { editor, fields: records, list } = await openEditor(fields('a', 'b', 'c', 'd'), { firstStep: 4 });
    list.set(records.slice(0, 2));
    editor.takeStep('back');
    expect(editor.step()).toBe(2);
  });

  it('is left by a tap beside it only where that is allowed', async () => {
    const { editor, closed } = await openEditor(fields('a'), { closeOnOverlayClick: false });
    editor.overlayClick();
    expect(closed).toEqual([]);
  });

  it('calls nothing wrong before the customer goes on, and takes that back as soon as the value is right', async () => {
    const { element, form, type, tap, editor, settle } = await openEditor(fields('a', 'b'));
    const isRed = (): boolean => !!element.querySelector('app-editor-line.invalid');
    form.controls['a'].setValidators((control) => (control.value?.length === 2 ? null : { length: true }));
    await type('1');
    expect([form.valid, isRed()]).toEqual([false, false]);
    await tap('Продолжить');
    expect(isRed()).toBe(false);
    editor.takeStep('back');
    await settle();
    expect(isRed()).toBe(true);
    await type('12');
    expect([form.valid, isRed()]).toEqual([true, false]);
  });
});
