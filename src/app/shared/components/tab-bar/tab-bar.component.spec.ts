import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, EMPTY, of } from 'rxjs';
import { expect, it, vi } from 'vitest';
import { SelectedProduct } from '@app/core/customer/selected-product';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { InvoicesService } from '@app/gis/invoices.service';
import { ChatService } from '@app/info/chat.service';
import { CorrespondenceService } from '@app/info/correspondence.service';
import { TabBarComponent } from './tab-bar.component';
import { TabBarButtons } from './tab-bar.types';

/** The figures on the buttons; "…" is the pulsing dot of an unknown number. */
async function badges(
  counts: { charges: unknown; letters: unknown; chat: unknown; pushes: number | undefined },
  payInvoice: unknown = counts.charges ? 1 : '1',
) {
  const invoices = {
    invoices$: new BehaviorSubject(counts.charges),
    searchInvoices: vi.fn(),
    setInvoices: vi.fn(),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: NavigationService, useValue: { root: vi.fn() } },
      { provide: ChatService, useValue: { getUnread: () => (counts.chat === undefined ? EMPTY : of(counts.chat)) } },
      {
        provide: CorrespondenceService,
        useValue: { unread$: counts.letters ? of({ count: counts.letters }) : EMPTY, searchUnread: vi.fn() },
      },
      { provide: InvoicesService, useValue: invoices },
      { provide: PushNotificationsService, useValue: { getUnreadCount: () => of(counts.pushes) } },
      { provide: ServerSettingsService, useValue: { getSettingValue: async () => ({ 'PAY/INVOICE': payInvoice }) } },
    ],
  });
  const fixture = TestBed.createComponent(TabBarComponent);
  fixture.componentRef.setInput('buttons', TabBarButtons);
  fixture.componentRef.setInput('active', 'home');
  await fixture.whenStable();
  await new Promise((resolve) => setTimeout(resolve)); // the settings' answer
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const figures = [...element.querySelectorAll('.badge:not(.off)')].map((badge) => badge.textContent || '…');
  return { figures, invoices, element };
}

it.each([
  ['many', { charges: Array(12), letters: '12', chat: 10, pushes: 3 }, ['9+', '9+', '9+', '1']],
  ['few', { charges: Array(9), letters: 9, chat: 1, pushes: 1 }, ['9', '1', '9', '1']],
  ['none', { charges: [], letters: '0', chat: null, pushes: 0 }, []],
  ['unknown', { charges: undefined, letters: undefined, chat: undefined, pushes: undefined }, ['…', '…']],
])('counts what waits: %s', async (_, counts, expected) => {
  expect((await badges(counts)).figures).toEqual(expected);
});

it('forgets the charges when the bank offers none, and stays on the current tab', async () => {
  const { figures, invoices, element } = await badges({ charges: Array(3), letters: '0', chat: 0, pushes: 0 }, '1');
  expect(figures).toEqual([]);
  expect(invoices.setInvoices).toHaveBeenCalledOnce();
  expect(invoices.searchInvoices).not.toHaveBeenCalled();
  element.querySelector<HTMLElement>('[aria-current]')!.click();
  expect(TestBed.inject(NavigationService).root).not.toHaveBeenCalled();
});

it('ends a payment that was begun from a product', async () => {
  const { element } = await badges({ charges: undefined, letters: 1, chat: 1, pushes: 1 });
  const selected = TestBed.inject(SelectedProduct);
  selected.id = '1001';
  element.querySelector<HTMLElement>('button:not([aria-current])')!.click();
  expect(selected.id).toBeUndefined();
});
