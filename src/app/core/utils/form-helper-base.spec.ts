import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { beforeEach, expect, it, vi } from 'vitest';
import { FormHelperBase } from './form-helper-base';

@Component({ template: '' })
class Form extends FormHelperBase {}

let component: Form;
let group: FormGroup;
const scrollIntoView = vi.fn();
const hidden = signal(false);
const config = [
  { field: { name: 'sum' }, visual: { hideBySetting: hidden } },
  { field: { name: 'note' }, visual: {}, nativeElement: { scrollIntoView } as unknown as Element },
  { field: { name: 'notifyReceiverEnabled' } },
];

beforeEach(() => {
  const fixture = TestBed.createComponent(Form);
  fixture.detectChanges();
  component = fixture.componentInstance;
  group = new FormGroup({
    sum: new FormControl('5'),
    note: new FormControl('', Validators.required),
    notifyReceiverEnabled: new FormControl(false),
  });
  component.initFormAndConfig(group, config, 'PaymentsOther');
});

it('tells whether the form is valid when all are asked', () => {
  const ask = (): boolean => {
    component.fhelper.valid$.next();
    return component.fhelper.allFormsValid['PaymentsOther'];
  };
  // The receiver is not to be told, so his details may stay empty.
  expect(ask()).toBe(true);
  group.patchValue({ notifyReceiverEnabled: true });
  expect(ask()).toBe(false);
  group.disable();
  component.fhelper.allFormsValid = {};
  expect(ask()).toBeUndefined();
});

it('passes every change on until the component is gone', () => {
  const changes = vi.fn();
  component.formChanged.subscribe(changes);
  group.patchValue({ sum: '6' });
  expect(changes).toHaveBeenCalledWith({ sum: '6', note: '', notifyReceiverEnabled: false });
  component.patchField('sum', '7');
  expect([changes.mock.calls.length, component.getValueField('sum')]).toEqual([1, '7']);
});

it('keeps a field disabled that a setting hides', () => {
  component.visualHideBySetting('sum', true);
  expect([hidden(), group.controls['sum'].disabled, group.controls['sum'].value]).toEqual([true, true, null]);
  component.enableForm();
  expect([group.controls['sum'].disabled, group.controls['note'].disabled]).toEqual([true, false]);
  component.disableField('absent', true);
});

it('knows its own fields only, and shows the first wrong one', () => {
  component.patchForm({ sum: '8', other: 'x' });
  expect(component.getValueField('sum')).toBe('8');
  expect([component.checkPrefillValue({ other: 'x' }), component.checkPrefillValue({ note: 'x' })]).toEqual([
    false,
    true,
  ]);
  vi.useFakeTimers();
  component.scrollToInvalid();
  vi.advanceTimersByTime(100);
  vi.useRealTimers();
  expect(scrollIntoView).toHaveBeenCalledTimes(1);
});
