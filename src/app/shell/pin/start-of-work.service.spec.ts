import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { Interruptions } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import { HomeTurn } from '@app/home/home-turn.service';
import { CorrespondenceService } from '@app/info/correspondence.service';
import { ProductsService } from '@app/accounts/products.service';
import { LinkTargets } from '../link-targets.service';
import { StartOfWork } from './start-of-work.service';

const steps: string[] = [];
/** Pages that refuse to open. */
let barred: string[];
const links = { take: vi.fn(), open: vi.fn() };
let work: StartOfWork;

beforeEach(() => {
  steps.length = 0;
  barred = [];
  links.take.mockReset();
  const navigation = {
    current: () => steps.findLast((step) => step !== 'told'),
    root: async (path: string) => !barred.includes(path) && !!steps.push(path),
  };
  const unread = { unreadMails: [{ requiredReading: true }, { requiredReading: true }] };
  const letters = {
    searchUnread$: async () => unread,
    unread$: { value: unread },
    openRequiredLetter: async () => steps.push('letter'),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: NavigationService, useValue: navigation },
      { provide: CorrespondenceService, useValue: letters },
      { provide: Interruptions, useValue: { whenFree: async () => true } },
      { provide: LinkTargets, useValue: links },
      { provide: ProductsService, useValue: { clearProducts: () => undefined, getProducts: async () => [] } },
      { provide: PushNotificationsService, useValue: { loadHistory: async () => [] } },
    ],
  });
  work = TestBed.inject(StartOfWork);
  TestBed.inject(HomeTurn).free$.next(true);
  work.load('2749', { id: '7' });
});

it('opens home, then the letter that must be read', async () => {
  await work.open();
  expect(steps).toEqual(['home', 'letter']);
});

it('opens home when the page of a link cannot be opened', async () => {
  barred = ['payments'];
  links.take.mockReturnValue('payments');
  links.open.mockImplementation((_target, go) => go('payments'));
  await work.open();
  expect(steps).toEqual(['home', 'letter']);
});

it('opens home first when a link leads nowhere, and the letter after the customer has been told', async () => {
  links.take.mockReturnValue('pull');
  links.open.mockImplementation(async (_target, _go, stay) => {
    await stay();
    steps.push('told');
  });
  await work.open();
  expect(steps).toEqual(['home', 'told', 'letter']);
});

it('keeps the letter for the next rest at home when the first page was left too soon', async () => {
  const { free$ } = TestBed.inject(HomeTurn);
  free$.next(false);
  links.take.mockReturnValue('payments');
  links.open.mockImplementation(async (_target, go) => {
    await go('payments');
    steps.push('payment/rur');
  });
  await work.open();
  for (const rests of [true, false, true]) {
    free$.next(rests);
    await new Promise((resolve) => setTimeout(resolve));
  }
  expect(steps).toEqual(['payments', 'payment/rur', 'letter']);
});
