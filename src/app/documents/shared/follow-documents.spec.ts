import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { documentNotFound, DocumentService } from '../document.service';
import type { FollowOptions } from './document-flow.types';
import { followDocuments } from './follow-documents';
import { UnansweredOrders } from './unanswered-orders';

@Component({ template: '' })
class ScreenComponent {
  readonly follow = followDocuments();
}

const getDoc = vi.fn();
const strikeOut = vi.fn();
const lost = new Error('no connection');
const order = { id: '7', docType: 'doc_pay' };

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetAllMocks();
  TestBed.configureTestingModule({
    providers: [
      { provide: DocumentService, useValue: { getDoc } },
      { provide: UnansweredOrders, useValue: { strikeOut } },
      { provide: LoaderControlService, useValue: { during: <T>(work: T) => work } },
    ],
  });
});
afterEach(() => void vi.useRealTimers());

it.each<[string, (string | object)[], FollowOptions, string, string | undefined, number]>([
  ['an executed one', ['for_send', lost, 'END'], { seconds: 20 }, 'success', 'END', 3],
  ['a refused one', ['new', 'antifraud_decline'], { seconds: 20 }, 'refused', 'antifraud_decline', 2],
  ['one that is on its way for long', ['for_send', lost], { seconds: 6 }, 'waiting', 'for_send', 3],
  ["one that can't be read", [lost], { seconds: 6 }, 'waiting', undefined, 3],
  ['to a state that the screen names', ['send'], { done: ['send', 'end'] }, 'success', 'send', 1],
  ['to an end that the screen judges', ['new'], { outcomeOf: () => 'refused' }, 'refused', 'new', 1],
  ['past an empty answer', [documentNotFound, 'end'], {}, 'success', 'end', 2],
  [
    'to an empty answer that the screen takes for the end',
    [lost, documentNotFound],
    { orNone: true },
    'waiting',
    undefined,
    2,
  ],
  ['several, until the last is final', ['end new', 'end decline'], {}, 'success', 'end', 2],
  ['several that are all refused', ['decline cancel'], {}, 'refused', 'decline', 1],
])('follows %s', async (_, told, options, outcome, status, reads) => {
  getDoc.mockImplementation(async () => {
    const next = told.length > 1 ? told.shift()! : told[0];
    if (typeof next !== 'string') throw next;
    const found = next.split(' ').map((one) => ({ status: one }));
    return found.length > 1 ? found : found[0];
  });
  const followed = TestBed.createComponent(ScreenComponent).componentInstance.follow(order, options);
  await vi.runAllTimersAsync();
  const { outcome: became, document } = await followed;
  expect([became, document?.status, getDoc.mock.calls.length]).toEqual([outcome, status, reads]);
});

it('asks no more when the customer has left, and nothing goes on', async () => {
  getDoc.mockResolvedValue({ status: 'for_send' });
  const screen = TestBed.createComponent(ScreenComponent);
  const goOn = vi.fn();
  void screen.componentInstance.follow(order, { seconds: 20 }).then(goOn, goOn);
  await vi.advanceTimersByTimeAsync(2500);
  screen.destroy();
  await vi.runAllTimersAsync();
  expect([getDoc.mock.calls.length, goOn.mock.calls.length]).toEqual([1, 0]);
});

it.each([
  ['one thing at a time, and not for ever', 9000, 'for_send', 22_000, 'waiting', 2],
  ['until it has answered once', 30_000, 'end', 32_000, 'success', 1],
  ['no longer when it doesn’t answer at all', 60_000, 'end', 42_000, 'waiting', 1],
])('asks a slow bank %s', async (_, takes, status, ends, outcome, reads) => {
  getDoc.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, takes, { status })));
  const followed = TestBed.createComponent(ScreenComponent).componentInstance.follow(order, { seconds: 20 });
  await vi.advanceTimersByTimeAsync(ends);
  expect([(await followed).outcome, getDoc.mock.calls.length]).toEqual([outcome, reads]);
});

it('asks once more when the customer comes back from another app, and waits for that answer', async () => {
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  getDoc.mockResolvedValue({ status: 'for_send' });
  const followed = TestBed.createComponent(ScreenComponent).componentInstance.follow(order, { seconds: 6 });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(getDoc).toHaveBeenCalledTimes(3);
  getDoc.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 5000, { status: 'end' })));
  hidden.mockRestore();
  document.dispatchEvent(new Event('visibilitychange'));
  await vi.runAllTimersAsync();
  expect([(await followed).outcome, getDoc.mock.calls.length]).toEqual(['success', 4]);
});

it.each<[string, string, string, number, FollowOptions, string[][], 'new'?]>([
  ['strikes out the order', 'home', 'for_send', 3000, {}, [['7']]],
  ['keeps the order when its page had not come in', 'home', 'for_send', 3000, {}, [], 'new'],
  ['strikes out the order, unread,', 'home', 'new', 0, {}, [['7']]],
  ['keeps the order when the lock has fallen', 'pin', 'for_send', 3000, {}, []],
  ['keeps the order after a forced sign-out', 'login', 'for_send', 3000, {}, []],
  ['strikes out what an outside page has confirmed', 'home', 'for_send', 3000, { confirmedOutside: true }, [['7']]],
  ['keeps what an outside page may have confirmed', 'home', 'new', 3000, { confirmedOutside: true }, []],
  ['keeps it, unread,', 'home', 'for_send', 0, { confirmedOutside: true }, []],
])('%s of a customer who leaves before the outcome has come', async (...row) => {
  const [, page, status, after, options, struck, view] = row;
  getDoc.mockResolvedValue({ status });
  const screen = TestBed.createComponent(ScreenComponent);
  // Ionic hasn't taken up the page yet.
  if (view === 'new') document.createElement('ion-router-outlet').append(screen.nativeElement as Node);
  void screen.componentInstance.follow(order, options);
  await vi.advanceTimersByTimeAsync(after);
  TestBed.inject(NavigationService).current.set(page);
  screen.destroy();
  await vi.runAllTimersAsync();
  expect(strikeOut.mock.calls).toEqual(struck);
});
