import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { AtWork } from './at-work';

let work: AtWork;

beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = `
    <div class="ion-page">
      <input />
      <div id="first" data-mark="button"><button></button></div>
      <div id="second" data-mark="button"><button></button></div>
      <a></a>
    </div>
    <ion-alert><button></button></ion-alert>
    <ion-router-outlet>
      <div class="ion-page"><footer data-mark="form-buttons"><div id="form" data-mark="button"></div></footer></div>
    </ion-router-outlet>
    <ion-modal><button></button></ion-modal>`;
  work = TestBed.inject(AtWork);
});
afterEach(() => {
  vi.useRealTimers();
  document.body.replaceChildren();
});

const tap = (selector: string): void => document.querySelector<HTMLElement>(selector)!.click();
const enter = (): boolean =>
  document.querySelector('input')!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));

it.each<[string, () => void, string | undefined]>([
  ['the tapped one', () => tap('#second button'), 'second'],
  [
    'the one that led to a question',
    () => (tap('#second button'), vi.advanceTimersByTime(9000), tap('ion-alert button')),
    'second',
  ],
  ['the first of the page, after Enter in a field', enter, 'first'],
  ['that of the form, after an entry in a window', () => tap('ion-modal button'), 'form'],
  ['none after a tap elsewhere', () => (tap('#second button'), tap('a')), undefined],
  ['none for work that begins by itself', () => (tap('#second button'), vi.advanceTimersByTime(1500)), undefined],
])('of the buttons, %s turns', (_, act, turns) => {
  act();
  work.begin();
  expect([work.isOn(), work.button()?.id]).toEqual([true, turns]);
});

it('a button turns until its last work has ended, or the next page has come', () => {
  const turns = (ms: number): boolean => (vi.advanceTimersByTime(ms), !!work.button());
  tap('#first button');
  work.begin();
  tap('a'); // reaches nothing meanwhile
  expect(turns(5000)).toBe(true);
  work.end();
  work.begin();
  expect(turns(500)).toBe(true);
  work.end();
  document.body.insertAdjacentHTML('beforeend', '<ion-router-outlet><p class="ion-page"></p></ion-router-outlet>');
  expect(turns(500)).toBe(true);
  document.querySelector('p')!.remove();
  expect(turns(200)).toBe(false);
});
