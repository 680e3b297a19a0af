import { TestBed } from '@angular/core/testing';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DatePickerComponent } from './date-picker.component';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2027, 2, 5, 9, 7), toFake: ['Date'] });
  // The wheels ask whether they are in view.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe = vi.fn();
    },
  );
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

async function open(inputs: object) {
  const dismiss = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: ModalController, useValue: { dismiss } }] });
  const fixture = TestBed.createComponent(DatePickerComponent);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  return { fixture, element: fixture.nativeElement as HTMLElement, dismiss };
}

it.each([
  ['a day', { value: '2027-01-31' }, { Месяц: 2 }, '2027-02-28'],
  ['a time', { value: '14:30:15.000', asksFor: 'time' }, { Минуты: 5 }, '14:05:00'],
  ['both', { value: '2027-05-01 14:30:00', asksFor: 'dayAndTime' }, { День: 9, Часы: 0 }, '2027-05-09 00:30:00'],
  ['now', { value: '', asksFor: 'dayAndTime' }, {}, '2027-03-05 09:07:00'],
  ['a day of birth', { value: '1925-05-09' }, {}, '1925-05-09'],
  ['the last day there is', { max: '2026-12-31' }, {}, '2026-12-31'],
])('answers with %s', async (_, inputs, turns: Record<string, number>, answer) => {
  const { element, dismiss } = await open(inputs);
  for (const [wheel, value] of Object.entries(turns)) {
    const column = element.querySelector(`.wheel:has([aria-label="${wheel}"]) ion-picker-column`)!;
    column.dispatchEvent(new CustomEvent('ionChange', { detail: { value } }));
  }
  element.querySelector<HTMLElement>('.go')!.click();
  expect(dismiss).toHaveBeenCalledWith(answer);
});

it('has a list beside each wheel, and tells which day came of one that there is not', async () => {
  const { fixture, element, dismiss } = await open({ value: '2027-01-31' });
  const [day, month] = element.querySelectorAll('select');
  expect([day!.value, month!.selectedOptions[0]!.text]).toEqual(['31', 'Января']);
  month!.value = '2';
  month!.dispatchEvent(new Event('change'));
  await fixture.whenStable();
  expect(day!.value).toBe('28');
  expect(element.querySelector('ion-picker-column')!.value).toBe(28);
  expect(element.querySelector('[role=status]')!.textContent).toBe('28 февраля 2027');
  element.querySelector<HTMLElement>('.go')!.click();
  expect(dismiss).toHaveBeenCalledWith('2027-02-28');
});
