import { TestBed } from '@angular/core/testing';
import { opened$ } from '@app/platform/browser';
import { describe, expect, it, vi } from 'vitest';
import { InfoListComponent } from './info-list.component';
import type { InfoListItem } from './info-list.types';

describe('InfoListComponent', () => {
  const show = (info: InfoListItem[]): HTMLElement => {
    const fixture = TestBed.createComponent(InfoListComponent);
    fixture.componentRef.setInput('info', info);
    fixture.detectChanges();
    return fixture.nativeElement;
  };
  const values = (element: HTMLElement): string[] =>
    [...element.querySelectorAll('dd')].map((value) => value.textContent.trim());

  it.each<[string, InfoListItem, string]>([
    ['an amount', { title: 'Сумма', value: '6318.7', amount: true, currencyCode: '810' }, '6 318,70 ₽'],
    ['an amount without currency', { title: 'Сумма', value: 0, amount: true }, '0,00'],
    ['a phone', { title: 'Телефон', value: '70124481032', phone: true }, '+7 (012) 448-1032'],
    [
      'a foreign phone',
      { title: 'Телефон', value: '375291234567', phone: true, document: { codeE164: '375', mask: '00 000-00-00' } },
      '+375 29 123-45-67',
    ],
    ['a row without a value', { title: 'Комментарий' }, ''],
  ])('shows %s', (_name, row, expected) => {
    expect(values(show([row]))).toEqual([expected]);
  });

  it('turns a first row "sbp" into the logo, and drops it elsewhere', () => {
    const sbp = { title: 'sbp', value: 'sbp' };
    const bank = { title: 'Банк', value: 'Первый' };
    const first = show([sbp, bank]);
    expect([values(first), !!first.querySelector('app-sbp-logo')]).toEqual([['Первый'], true]);
    const later = show([bank, sbp]);
    expect([values(later), !!later.querySelector('app-sbp-logo')]).toEqual([['Первый'], false]);
  });

  it('opens links outside', () => {
    vi.spyOn(window, 'open').mockReturnValue(null);
    const left = vi.fn();
    opened$.subscribe(left);
    const link = show([{ title: 'Условия', value: 'https://bank.example/', link: true }]).querySelector('a')!;
    const tap = new MouseEvent('click', { bubbles: true, cancelable: true });
    link.dispatchEvent(tap);
    expect([tap.defaultPrevented, left.mock.lastCall]).toEqual([true, ['https://bank.example/']]);
  });
});
