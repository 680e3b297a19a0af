import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { AuthService } from '../auth/auth.service';
import { Interruptions, mustBeSeen } from './interruptions';
import { NavigationService } from './navigation.service';

@Component({ selector: 'app-result', template: '' })
class ResultComponent {
  constructor() {
    mustBeSeen();
  }
}

@Component({ imports: [ResultComponent], template: '@if (paid()) {<app-result />}' })
class FormComponent {
  readonly paid = signal(false);
}

const navigation = {
  current: vi.fn(() => 'home'),
  isChanging: vi.fn(() => false),
  locked: vi.fn(() => false),
  staying: vi.fn(() => false),
};
const auth = { checkUserLogon: vi.fn(() => true) };
let interruptions: Interruptions;

beforeEach(() => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({
    providers: [
      { provide: AuthService, useValue: auth },
      { provide: NavigationService, useValue: navigation },
    ],
  });
  interruptions = TestBed.inject(Interruptions);
});
afterEach(() => {
  vi.useRealTimers();
  document.body.replaceChildren();
});

/** Puts a result on a page of the app; delivers the page. */
function showResult(): Element {
  const { nativeElement } = TestBed.createComponent(ResultComponent);
  const page = document.createElement('div');
  page.className = 'ion-page';
  page.append(nativeElement as Node);
  document.body.appendChild(document.createElement('ion-router-outlet')).append(page);
  return page;
}

function open(overlay: string): Element {
  return document.body.appendChild(document.createElement(overlay));
}

it.each([
  ['home is shown', () => undefined, true],
  ['nobody is signed in', () => auth.checkUserLogon.mockReturnValueOnce(false), false],
  ['the PIN page is shown', () => navigation.current.mockReturnValueOnce('pin'), false],
  ['the lock is due', () => navigation.locked.mockReturnValueOnce(true), false],
  ['an order is on its way', () => navigation.staying.mockReturnValueOnce(true), false],
  ['a page is on its way', () => navigation.isChanging.mockReturnValueOnce(true), false],
  ['an alert waits', () => open('ion-alert'), false],
  ['an alert is about to open', () => open('ion-alert').classList.add('overlay-hidden'), false],
  ['an editor is open', () => open('ion-modal'), true],
  ['a window is about to open', () => open('ion-modal').classList.add('overlay-hidden'), false],
  ['a result is in view', showResult, false],
  ['a result lies under another page', () => showResult().classList.add('ion-page-hidden'), true],
])('when %s, a link may come: %s', (_, arrange, expected) => {
  arrange();
  expect(interruptions.canNavByDeeplink()).toBe(expected);
});

it('waits out the moment between an order and its result', async () => {
  const come = vi.fn();
  navigation.staying.mockReturnValue(true);
  void interruptions.whenFree().then(come);
  await vi.advanceTimersByTimeAsync(1000);
  navigation.staying.mockReturnValue(false);
  await vi.advanceTimersByTimeAsync(150);
  const page = showResult();
  await vi.advanceTimersByTimeAsync(1000);
  expect(come).not.toHaveBeenCalled();
  page.classList.add('ion-page-hidden');
  await vi.advanceTimersByTimeAsync(1000);
  expect(come).toHaveBeenCalledExactlyOnceWith(true);
});

it('waits for the result of an order that fits between two looks', async () => {
  const come = vi.fn();
  const form = TestBed.createComponent(FormComponent);
  await vi.advanceTimersByTimeAsync(50);
  // The order ends just before the last look, and its result is still to be drawn.
  setTimeout(() => form.componentInstance.paid.set(true), 300);
  void interruptions.whenFree().then(come);
  await vi.advanceTimersByTimeAsync(2000);
  expect(come).not.toHaveBeenCalled();
  form.destroy();
  await vi.advanceTimersByTimeAsync(1000);
  expect(come).toHaveBeenCalledExactlyOnceWith(true);
});
