import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { AmountComponent } from './amount.component';

it.each([
  ['1234.5', '1 234,50 ₽'],
  ['12,5', '12,50 ₽'],
  [0, '0,00 ₽'],
  [undefined, '—'],
  ['', '—'],
  ['1,234,567.89', '—'],
  ['много', '—'],
])('shows %j as %s', async (value, text) => {
  const fixture = TestBed.createComponent(AmountComponent);
  fixture.componentRef.setInput('value', value);
  fixture.componentRef.setInput('currency', '810');
  await fixture.whenStable();
  expect(fixture.nativeElement.textContent.replaceAll('\u00a0', ' ')).toBe(text);
});
