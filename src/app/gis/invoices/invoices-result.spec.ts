import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { DocumentService } from '@app/documents/document.service';
import { InvoicesService } from '../invoices.service';
import { InvoicesResultComponent } from './invoices-result.component';

const fine = { id: '1', description: 'Штраф', amount: '375', amountAll: '376.50' };
const tax = { id: '2', description: 'Налог', amount: '100', amountAll: '100.40' };

it.each([
  ['both are paid', ['end', 'gis_notify'], '476,90 ₽', 'Успешно!', []],
  ['one is on its way', ['end', 'send_sbp'], '476,90 ₽', 'В обработке', []],
  ['one is declined', ['end', 'decline'], '376,50 ₽', 'Успешно!', ['Налог']],
  ['one is declined, and one on its way', ['decline', 'send_sbp'], '100,40 ₽', 'В обработке', ['Штраф']],
  ['both are declined', ['decline', 'decline'], undefined, 'Отказано', ['Штраф', 'Налог']],
  ['nothing could be read', [], '476,90 ₽', 'В обработке', []],
])('tells of several payments when %s', async (_, states, sum, status, declined) => {
  TestBed.configureTestingModule({
    providers: [
      { provide: NavigationService, useValue: {} },
      { provide: InvoicesService, useValue: {} },
      { provide: DocumentService, useValue: { getDoc: vi.fn().mockRejectedValue('offline') } },
    ],
  });
  const fixture = TestBed.createComponent(InvoicesResultComponent);
  fixture.componentRef.setInput('ids', ['1', '2']);
  fixture.componentRef.setInput('amount', 476.9);
  fixture.componentRef.setInput(
    'followed',
    states.map((state, index) => ({ ...[fine, tax][index], status: state })),
  );
  await fixture.whenStable();
  const texts = (selector: string): string[] =>
    [...fixture.nativeElement.querySelectorAll(selector)].map((element) =>
      element.textContent.trim().replace(/\s/g, ' '),
    );
  expect([texts('app-order-outcome app-amount')[0], texts('h2')[0]]).toEqual([sum, status]);
  expect(texts('button:has(em) .what > span')).toEqual(declined);
});
