import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { FormHelperBase } from './form-helper-base';

@Component({ template: '' })
class Form extends FormHelperBase {}

let component: Form;
let group: FormGroup;

beforeEach(() => {
  component = TestBed.createComponent(Form).componentInstance;
  group = new FormGroup({
    note: new FormControl('', Validators.required),
    notifyReceiverEnabled: new FormControl(false),
  });
});

it('tells whether the form is valid when all are asked', () => {
  component.initFormAndConfig(group, [], 'PaymentsOther');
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

it.each([
  [false, 1],
  [true, 0],
])('passes every change on, unless it is to be silent: %s', (silent, times) => {
  const changes = vi.fn();
  component.formChanged.subscribe(changes);
  component.initFormAndConfig(group, [], 'DateTime', silent);
  group.patchValue({ note: 'x' });
  expect(changes).toHaveBeenCalledTimes(times);
});

describe('with configured fields', () => {
  const field = (name: string) => ({
    field: { name },
    visual: {
      hide: signal(false),
      visualDisabled: signal(false),
      close: signal(false),
      hideBySetting: signal(false),
      cssClass: signal(''),
    },
    nativeElement: Object.assign(document.createElement('div'), { scrollIntoView: vi.fn() }),
  });
  let note: ReturnType<typeof field>;
  let notify: typeof note;

  beforeEach(() => {
    vi.useFakeTimers();
    [note, notify] = [field('note'), field('notifyReceiverEnabled')];
    component.initFormAndConfig(group, [note, notify], 'Letter');
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    ['visualHide', 'hide'],
    ['visualDisabled', 'visualDisabled'],
    ['visualClose', 'close'],
  ] as const)('%s changes the named fields only', (operation, flag) => {
    component[operation](['note', 'absent'], true);
    expect([note.visual[flag](), notify.visual[flag]()]).toEqual([true, false]);
  });

  it('greys a button out and brings it back', () => {
    const look = (): unknown[] => [note.visual.cssClass(), note.visual.visualDisabled()];
    component.disableButton(note, true);
    expect(look()).toEqual(['half-inline bordered disabled', true]);
    component.disableButton(note, false);
    expect(look()).toEqual(['half-inline bordered', false]);
  });

  it('empties a field that a setting hides, and keeps it disabled when the form is enabled', () => {
    component.patchField('note', 'x');
    component.visualHideBySetting(['note', 'absent'], true);
    component.enableForm();
    expect(component.getValueField('note')).toBeNull();
    expect(component.fields.map((name) => component.getControl(name)?.disabled)).toEqual([true, false]);
  });

  it('takes values for its own fields only, without telling of a change', () => {
    const changes = vi.fn();
    component.formChanged.subscribe(changes);
    component.patchForm({ note: 'x', other: 'y' });
    expect([component.getValueField('note'), changes.mock.calls]).toEqual(['x', []]);
    expect([{ other: 'y' }, { note: '' }].map((values) => component.checkPrefillValue(values))).toEqual([false, true]);
  });

  it.each([
    ['', [1, 0]],
    ['filled', [0, 0]],
  ])('scrolls to the first invalid field, and nowhere in a valid form: note "%s"', (text, scrolls) => {
    group.patchValue({ note: text });
    component.scrollToInvalid();
    vi.advanceTimersByTime(100);
    expect([note, notify].map(({ nativeElement }) => nativeElement.scrollIntoView.mock.calls.length)).toEqual(scrolls);
  });
});
