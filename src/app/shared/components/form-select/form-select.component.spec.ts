import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { AlertsService } from '@app/core/alerts/alerts.service';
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
  { caption: 'Без валюты', value: false },
];

describe('FormSelectComponent', () => {
  let answer: { role: string; values: unknown };
  const ask = vi.fn(async () => answer);

  beforeEach(() => {
    ask.mockClear();
    TestBed.configureTestingModule({ providers: [{ provide: AlertsService, useValue: { ask } }] });
  });

  const choose = async (change: Partial<HostComponent>, values: unknown, role = 'choose') => {
    answer = { role, values };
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
    ['a record whose value is false', { options: records }, false, { value: false, text: 'Без валюты' }],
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
    expect(ask).toHaveBeenCalledWith(expect.objectContaining({ inputs: [] }));
  });
});
