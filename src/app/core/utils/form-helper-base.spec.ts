import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { beforeEach, expect, it, vi } from 'vitest';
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
