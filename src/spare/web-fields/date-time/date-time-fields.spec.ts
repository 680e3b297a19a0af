import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { describe, expect, it } from 'vitest';
import { masks } from '@app/core/utils/masks';
import { type ComponentType, fieldConfig, type FieldSetup } from '@app/dynamic-forms/field-config.types';
import { FormHelperService } from '../../library/form-helper.service';
import { handsOn, showForm } from '../../../testing/dynamic-form';
import { press } from '../../../testing/keyboard';
import { timeMask } from './day-and-time';
import { FormDatepickerComponent } from './form-datepicker.component';

async function show(type: ComponentType, setup: Partial<FieldSetup> = {}) {
  const shown = await showForm([{ name: 'a.b', component: { type, title: 'Когда' }, ...setup }]);
  const calendar = (): HTMLInputElement => shown.all<HTMLInputElement>('[type=date]')[0];
  return {
    ...shown,
    calendar,
    lines: () => shown.all<HTMLInputElement>('app-text-line input'),
    icons: () => shown.all('.trailing use').map((use) => use.getAttribute('href')?.split('#icon-')[1]),
    async pick(day: string): Promise<void> {
      calendar().value = day;
      calendar().dispatchEvent(new Event('change'));
      await shown.settle();
    },
  };
}

describe('the date field of the web fields', () => {
  it('takes a day from the calendar, and gives it up by the cross', async () => {
    const { pick, tap, icons, line, calendar, control, events } = await show('datepicker', {
      visual: { icon: 'calendar' },
    });
    await pick('2024-03-05');
    expect([control.value, line().value, icons()]).toEqual(['05.03.2024', '05.03.2024', ['cross']]);
    await tap('Очистить');
    expect([control.value, calendar().value, icons(), events]).toEqual(['', '', ['calendar'], []]);
  });

  it('empties the value when the calendar is emptied', async () => {
    const { pick, control } = await show('datepicker', { value: '05.03.2024' });
    await pick('');
    expect(control.value).toBe('');
  });

  it('takes a typed day with its points, whatever mask the field has', async () => {
    const { type, control, calendar } = await show('datepicker', { mask: { TextMask: masks.card, stripMask: true } });
    await type('29022024');
    expect([control.value, calendar().value]).toEqual(['29.02.2024', '2024-02-29']);
  });

  it.each([
    ['01.01.2027', '2027-01-01'],
    ['31.04.2027', ''],
    ['2027-01-01', ''],
    [null, ''],
  ])('gives the calendar the written %j as %j', async (value, day) => {
    const { control, calendar, settle } = await show('datepicker', { value: '05.03.2024' });
    control.setValue(value);
    await settle();
    expect([calendar().value, control.value]).toEqual([day, value]);
  });

  it.each([new Date(2027, 2, 1), '2027-03-01', '01.03.2027'])('offers no day after %s', async (maxDate) => {
    const { calendar } = await show('datepicker', { visual: { maxDate } });
    expect(calendar().max).toBe('2027-03-01');
  });

  it('has neither calendar nor cross while it is read-only', async () => {
    const { calendar, all } = await show('datepicker', { value: '05.03.2024', visual: { visualDisabled: true } });
    expect([calendar().disabled, all('button')]).toEqual([true, []]);
  });
});

describe('the time field of the web fields', () => {
  it.each([
    ['2', '25', '2'],
    ['1', '19', '19'],
    ['19:30', '29:30', '19:30'],
    ['23', '2359', '23:59'],
    ['14:30', '', ''],
  ])('makes of %j, edited to %j, %j on the screen and in the form', async (value, typed, held) => {
    const { type, line, control } = await show('timePicker', { value, mask: { TextMask: timeMask, stripMask: true } });
    await type(typed);
    expect([line().value, control.value]).toEqual([held, held]);
  });

  it('takes a refused digit back before the next key, and leaves the caret in its place', async () => {
    const { line } = await show('timePicker', { value: '19:30' });
    line().value = '29:30';
    line().setSelectionRange(1, 1);
    line().dispatchEvent(new Event('input'));
    expect([line().value, line().selectionStart]).toEqual(['19:30', 1]);
  });

  it('has the mask of a time when it was given none', async () => {
    const { type, control } = await show('timePicker');
    await type('0905');
    expect(control.value).toBe('09:05');
  });
});

describe('the field for date and time of the web fields', () => {
  const christmas = '25.12.2024 14:30:00.000';

  it('has a value only while both parts are whole, and tells no events', async () => {
    const { pick, type, tap, lines, control, events } = await show('dateTimePicker');
    const [date, time] = lines();
    time.focus();
    await pick('2024-12-25');
    await type('143', time);
    expect([control.value, date.value, time.value]).toEqual(['', '25.12.2024', '14:3']);
    await type('1430', time);
    expect(control.value).toBe(christmas);
    await type('', time);
    expect([control.value, date.value]).toEqual(['', '25.12.2024']);
    await type('1430', time);
    await type('25.12.202', date);
    expect(control.value).toBe('');
    await tap('Очистить');
    expect([control.value, time.value, events]).toEqual(['', '14:30', []]);
  });

  it('shows what the form holds, from the start and later, and writes nothing back', async () => {
    const { lines, control, settle, type } = await show('dateTimePicker', { value: '01.02.2025 09:05:17.000' });
    const shown = (): string[] => lines().map(({ value }) => value);
    TestBed.inject(FormHelperService).valid$.next();
    expect([shown(), control.value]).toEqual([['01.02.2025', '09:05'], '01.02.2025 09:05:17.000']);
    await type('1', lines()[1]);
    control.reset();
    await settle();
    expect([shown(), control.value, control.dirty]).toEqual([['', ''], null, false]);
    control.setValue(christmas);
    await settle();
    expect(shown()).toEqual(['25.12.2024', '14:30']);
  });

  it('tells FormHelperService whether it is valid, and shows its errors after an attempt to send', async () => {
    const { all, control, settle } = await show('dateTimePicker', { validators: [Validators.required] });
    const hub = TestBed.inject(FormHelperService);
    hub.valid$.next();
    hub.valueAndValidity$.next(true);
    await settle();
    expect([hub.allFormsValid, all('.sended .ng-invalid').length]).toEqual([{ DateTime: false }, 2]);
    control.setValue(christmas);
    await settle();
    hub.valid$.next();
    expect(hub.allFormsValid).toEqual({ DateTime: true });
  });

  it.each([
    ['', '', [false, false]],
    ['25122024', '143', [false, true]],
    ['31022024', '1430', [true, false]],
    ['25122024', '1430', [false, false]],
    ['25122023', '1430', [true, true]],
  ])('judges the day %j and the time %j as one value', async (day, hour, wrong) => {
    const { lines, type } = await show('dateTimePicker', { validators: [Validators.pattern(/2024 \d\d:/)] });
    await type(day, lines()[0]);
    await type(hour, lines()[1]);
    expect(lines().map((line) => line.matches('[aria-invalid=true]'))).toEqual(wrong);
    const hub = TestBed.inject(FormHelperService);
    hub.valid$.next();
    expect(hub.allFormsValid).toEqual({ DateTime: !wrong.includes(true) });
  });

  it('shows its errors while the form has it as touched, but not in a half that the customer is yet to reach', async () => {
    const { all, pick, lines, control, settle } = await show('dateTimePicker', { validators: [Validators.required] });
    control.markAsTouched();
    await settle();
    expect(all('[aria-invalid=true]')).toHaveLength(2);
    control.markAsUntouched();
    await settle();
    lines()[0].focus();
    await pick('2024-12-25');
    expect(all('[aria-invalid=true]')).toHaveLength(0);
    lines()[0].blur();
    await settle();
    expect(all('[aria-invalid=true]')).toEqual([lines()[1]]);
  });

  it('locks both parts with the field', async () => {
    const { lines, config, settle } = await show('dateTimePicker');
    config.visual.visualDisabled.set(true);
    await settle();
    expect(lines().map(({ disabled }) => disabled)).toEqual([true, true]);
  });
});

it('the plain date control lets every key pass, strips its mask and keeps its hint', async () => {
  @Component({
    imports: [FormDatepickerComponent, ReactiveFormsModule],
    template: '<app-form-datepicker [config]="config" [formControl]="control" />',
  })
  class HostComponent {
    readonly control = new FormControl('01022025');
    readonly config = fieldConfig({
      name: 'day',
      component: { type: 'datepicker', titlePrefix: '1. ', title: 'Select date' },
      mask: { TextMask: masks.date, stripMask: true, decimalSymbol: '.' },
      filter: { textFilter: /x/ },
      hint: { text: 'Enter data', type: 'error' },
    });
  }
  const fixture = TestBed.createComponent(HostComponent);
  await fixture.whenStable();
  const { line, type, texts } = handsOn(fixture.nativeElement, () => fixture.whenStable());
  expect([line().value, texts('label, .hint')]).toEqual(['01.02.2025', ['Выберите дату', 'Enter data']]);
  expect(press(line(), '5')).toBe(true);
  await type('05.03.2024');
  expect(fixture.componentInstance.control.value).toBe('05032024');
});
