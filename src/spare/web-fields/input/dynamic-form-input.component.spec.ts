import { TestBed } from '@angular/core/testing';
import { Validators } from '@angular/forms';
import { describe, expect, it } from 'vitest';
import { digitMask, masks } from '@app/core/utils/masks';
import { fieldConfig, type FieldSetup } from '@app/dynamic-forms/field-config.types';
import { handsOn, showForm } from '../../../testing/dynamic-form';
import { press } from '../../../testing/keyboard';
import { DynamicFormInputComponent } from './dynamic-form-input.component';

type Setup = Partial<Omit<FieldSetup, 'component'>> & { component?: Partial<FieldSetup['component']> };

const showInput = ({ component, ...setup }: Setup = {}) =>
  showForm([{ name: 'a.b', component: { type: 'input', title: 'Номер', ...component }, ...setup }]);

const pairs = digitMask('dd-dd');

describe('the text input of the web fields', () => {
  it.each([
    ['no mask', {}, 'а-1', 'а-1', 'а-1'],
    ['a mask', { TextMask: pairs }, '1234', '12-34', '12-34'],
    ['a stripped mask', { TextMask: pairs, stripMask: true }, '1234', '12-34', '1234'],
    ['a kept mark', { TextMask: digitMask('d d.d'), stripMask: true, decimalSymbol: '.' }, '123', '1 2.3', '12.3'],
    ['a stripped amount', { TextMask: masks.amount, stripMask: true }, '1234.5', '1 234,5', '1234.5'],
  ])('with %s shows and reports what is typed', async (_name, mask, typed, shown, held) => {
    const { type, line, control } = await showInput({ mask });
    await type(typed);
    expect([line().value, control.value, control.touched]).toEqual([shown, held, true]);
    await type('');
    expect(control.value).toBe('');
  });

  it.each([
    [1234, '12-34'],
    [0, '0'],
    [null, ''],
    ['нет', 'нет'],
  ])('shows the written %j as %j and reports nothing', async (value, shown) => {
    const { control, line, events, settle } = await showInput({ value: '99', mask: { TextMask: pairs } });
    control.setValue(value);
    await settle();
    expect([line().value, control.value, control.dirty, events]).toEqual([shown, value, false, []]);
  });

  it.each([
    ['error', []],
    ['info', ['Выберите значение из списка']],
  ])('after a write a hint of type %s leaves %j', async (type, left) => {
    const { config, control, texts, settle } = await showInput();
    config.hint.set({ text: 'Not from options', type });
    await settle();
    expect(texts(`.hint.${type}`)).toEqual(['Выберите значение из списка']);
    control.setValue('');
    await settle();
    expect(texts('.hint')).toEqual(left);
  });

  it('counts and limits only what the customer typed into a stripped mask', async () => {
    const { type, line, control, texts, settle } = await showInput({
      component: { maxlength: 3 },
      mask: { TextMask: pairs, stripMask: true },
    });
    await type('12');
    await type('123');
    await type('12-34');
    expect([line().value, control.value, texts('.counter')]).toEqual(['12-3', '123', ['3/3']]);
    control.setValue('1');
    await settle();
    expect(texts('.counter')).toEqual(['1/3']);
  });

  it('hands type and limits to a plain input, and shows the placeholder while it is empty', async () => {
    const { line, texts, type } = await showInput({
      validators: [Validators.required],
      component: { titlePrefix: '1. ', placeholder: 'Enter data', inputType: 'email', minlength: 2, maxlength: 9 },
    });
    expect(line()).toMatchObject({ type: 'email', minLength: 2, maxLength: 9 });
    expect([line().labels?.[0].textContent, texts('.placeholder')]).toEqual(['1. Номер*', ['Введите данные']]);
    await type('a');
    expect(texts('.placeholder')).toEqual([]);
  });

  it('puts the decimal mark at the end of an amount, once', async () => {
    const { line, control, settle } = await showInput({
      value: '1234',
      mask: { TextMask: masks.amount, type: 'amount', stripMask: true },
    });
    line().setSelectionRange(1, 1);
    press(line(), ',');
    expect(line().value).toBe('1 234.');
    press(line(), ',');
    await settle();
    expect([line().value, control.value]).toEqual(['1 234,', '1234.']);
  });

  it('knows the key of the comma in the Russian layout, and lets a comma replace what is marked', async () => {
    const { line, control } = await showInput({ value: '12', mask: { TextMask: masks.amount, type: 'amount' } });
    press(line(), 'б', { code: 'Comma' });
    expect(control.value).toBe('12.');
    line().select();
    expect(press(line(), ',')).toBe(true);
  });

  it('keeps its text when it is handed another configuration', async () => {
    const fixture = TestBed.createComponent(DynamicFormInputComponent);
    const configure = (): Promise<void> => {
      const config = fieldConfig({ name: 'a', component: { type: 'input' }, mask: { TextMask: pairs } });
      fixture.componentRef.setInput('config', config);
      return fixture.whenStable();
    };
    await configure();
    const { type, line } = handsOn(fixture.nativeElement, () => fixture.whenStable());
    await type('1234');
    await configure();
    expect(line().value).toBe('12-34');
  });

  it.each(['input', 'select', 'autocomplete', 'biksearch', 'datepicker', 'timePicker', 'textarea'] as const)(
    'an invalid %s gets the error colour after an attempt to send',
    async (type) => {
      const { element, all } = await showInput({ component: { type }, validators: [Validators.required] });
      const alarm = (): string => getComputedStyle(all('.ng-invalid')[0]).getPropertyValue('--field-alarm');
      expect(alarm()).toBe('');
      element.classList.add('sended');
      expect(alarm()).not.toBe('');
    },
  );

  it('holds back the keys that the filter refuses, but neither editing, leaving nor pasting', async () => {
    const { line, events } = await showInput({ filter: { textFilter: /\d/g } });
    const keys = ['1', '2', 'ж', 'Backspace', 'ArrowLeft', 'Tab', 'Enter'];
    expect(keys.filter((key) => !press(line(), key))).toEqual(['ж', 'Enter']);
    expect(press(line(), 'v', { ctrlKey: true })).toBe(true);
    expect(events).toEqual([]);
  });

  it('is touched from the focus on, and reports the blur before Enter', async () => {
    const { all, line, control, events, settle } = await showInput({
      validators: [Validators.required],
      visual: { icon: 'calendar' },
    });
    all('.trailing')[0].click();
    expect(control.touched).toBe(true);
    press(line(), 'Enter');
    await settle();
    expect(events).toEqual(['focus', 'blur', 'enter-key'].map((eventType) => ({ eventType, fieldName: 'a.b' })));
    expect(line().getAttribute('aria-invalid')).toBe('true');
  });

  it('is emptied by its button, unless it is read-only', async () => {
    const { tap, line, config, control, events, settle } = await showInput({
      value: '12',
      visual: { close: true, visualDisabled: true },
    });
    await tap('Очистить');
    expect([control.value, line().disabled, line().tabIndex]).toEqual(['12', true, -1]);
    config.visual.visualDisabled.set(false);
    await settle();
    await tap('Очистить');
    expect([control.value, line().value, control.touched]).toEqual(['', '', true]);
    expect(events).toEqual([{ eventType: 'resetInput', fieldName: 'a.b' }]);
  });
});
