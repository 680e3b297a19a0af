import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { opened$ } from '@app/platform/browser';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { FormCheckboxComponent } from './form-checkbox.component';

@Component({
  selector: 'app-host',
  imports: [FormCheckboxComponent, ReactiveFormsModule],
  template: `
    <app-form-checkbox
      option="Согласен"
      [grayMode]="$any(false)"
      [url]="url"
      [isDisabled]="isDisabled"
      [control]="further"
      [formControl]="bound"
      (checked)="seen.push($event)"
    />
  `,
})
class HostComponent {
  url = '';
  isDisabled = false;
  bound = new FormControl<boolean | null>(null);
  further = new FormControl(false);
  seen: boolean[] = [];
}

describe('FormCheckboxComponent', () => {
  const create = (change: Partial<HostComponent> = {}) => {
    const fixture = TestBed.createComponent(HostComponent);
    const host = Object.assign(fixture.componentInstance, change);
    fixture.detectChanges();
    const find = <T extends HTMLElement>(selector: string): T => fixture.nativeElement.querySelector(selector);
    return { host, find };
  };

  beforeEach(() => {
    vi.spyOn(window, 'open').mockReturnValue(null);
  });

  it('reports a tick once to both form controls and to its listener', () => {
    const { host, find } = create();
    find('.text').click();
    expect([host.bound.value, host.bound.touched, host.further.value, host.seen]).toEqual([true, true, true, [true]]);
  });

  it('is empty again when the screen refuses the tick at once', () => {
    const { host, find } = create();
    host.bound.valueChanges.subscribe(() => host.bound.setValue(false, { emitEvent: false }));
    find('.text').click();
    expect(find<HTMLInputElement>('input').checked).toBe(false);
  });

  it('opens a link and leaves the box as it was', () => {
    const left = vi.fn();
    opened$.subscribe(left);
    const { host, find } = create({ url: 'https://bank.example/rules' });
    find('a').click();
    expect(left).toHaveBeenCalledWith('https://bank.example/rules');
    expect(host.seen).toEqual([]);
    find('.box').click();
    expect(host.seen).toEqual([true]);
  });

  it('is disabled by its own input, not by the form', () => {
    const { host, find } = create();
    host.bound.disable();
    find('.box').click();
    expect(host.seen).toEqual([true]);
    const off = create({ isDisabled: true });
    off.find('.box').click();
    expect(off.host.seen).toEqual([]);
  });

  it('turns grey whatever value grayMode has', () => {
    expect(create().find('.gray')).not.toBeNull();
  });
});
