import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { AlertController } from '@ionic/angular/alert-controller';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { FormSelectComponent, type SelectOption } from './form-select.component';

@Component({
  selector: 'app-host',
  imports: [FormSelectComponent, ReactiveFormsModule],
  template: `<app-form-select
    label="Валюта"
    [options]="options"
    [selectedTextValue]="asValue"
    [formControl]="control"
  />`,
})
class HostComponent {
  options: string[] | SelectOption[] | undefined;
  asValue = false;
  control = new FormControl<unknown>(null);
}

const records = [
  { caption: 'Рубли', value: 0 },
  { caption: 'Доллары', value: 840 },
];

describe('FormSelectComponent', () => {
  let answer: { role: string; data?: { values: unknown } };
  const create = vi.fn(async () => ({ present: async () => undefined, onWillDismiss: async () => answer }));

  beforeEach(() => {
    create.mockClear();
    TestBed.configureTestingModule({ providers: [{ provide: AlertController, useValue: { create } }] });
  });

  const choose = async (change: Partial<HostComponent>, values: unknown, role = 'choose') => {
    answer = { role, data: { values } };
    const fixture = TestBed.createComponent(HostComponent);
    const host = Object.assign(fixture.componentInstance, change);
    fixture.detectChanges();
    const button: HTMLElement = fixture.nativeElement.querySelector('button');
    button.click();
    await fixture.whenStable();
    fixture.detectChanges();
    return { value: host.control.value, text: button.textContent.trim() };
  };

  it.each([
    ['a record', { options: records }, 840, { value: 840, text: 'Доллары' }],
    ['a record whose value is 0', { options: records }, 0, { value: 0, text: 'Рубли' }],
    ['the value itself', { options: records, asValue: true }, 840, { value: 840, text: '840' }],
    ['a text', { options: ['RUR', 'USD'] }, 'USD', { value: 'USD', text: 'USD' }],
  ])('stores and shows %s', async (_name, change, chosen, expected) => {
    expect(await choose(change, chosen)).toEqual(expected);
  });

  it('keeps the value when the dialog is left', async () => {
    expect(await choose({ options: records }, 840, 'cancel')).toEqual({ value: null, text: '' });
  });

  it('offers nothing without options', async () => {
    await choose({}, undefined);
    expect(create).toHaveBeenCalledWith(expect.objectContaining({ inputs: [] }));
  });
});
