import { TestBed } from '@angular/core/testing';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { expect, it, vi } from 'vitest';
import type { OperationsFilters } from '../operations.types';
import { OperationsFiltersComponent } from './operations-filters.component';

function open(filters: OperationsFilters) {
  const dismiss = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: ModalController, useValue: { dismiss } }] });
  const fixture = TestBed.createComponent(OperationsFiltersComponent);
  fixture.componentRef.setInput('filters', filters);
  fixture.detectChanges();
  const element: HTMLElement = fixture.nativeElement;
  return {
    type: (...amounts: string[]) =>
      element.querySelectorAll<HTMLInputElement>('.amounts input').forEach((field, index) => {
        field.value = amounts[index];
        field.dispatchEvent(new Event('input'));
      }),
    tap: (caption: string) =>
      [...element.querySelectorAll('button')].find((button) => button.textContent.trim() === caption)!.click(),
    answer: () => dismiss.mock.lastCall?.[0],
  };
}

it.each([
  [
    ['5 000', '100'],
    [100, 5000],
  ],
  [
    ['5 000.50', ''],
    [5000.5, 0],
  ],
  [
    ['', '100'],
    [0, 100],
  ],
])('from and to %o become %o', (typed, [amountFrom, amountTo]) => {
  const sheet = open({});
  sheet.type(...typed);
  sheet.tap('Применить');
  expect(sheet.answer()).toMatchObject({ amountFrom, amountTo });
});

it('shows what holds, and resets it to the first type without closing', () => {
  const sheet = open({ amountFrom: 100, operationsTypes: ['Все операции', 'Приход'], selectedType: 'Приход' });
  sheet.tap('Применить');
  expect(sheet.answer()).toMatchObject({ amountFrom: 100, operationsTypes: 'Приход' });
  sheet.tap('Сбросить');
  sheet.tap('Применить');
  expect(sheet.answer()).toMatchObject({ amountFrom: 0, operationsTypes: 'Все операции' });
});
