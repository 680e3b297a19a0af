import { Component, signal, viewChild } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { SliderComponent } from './slider.component';
import type { SliderChange } from './slider.types';

interface Card {
  id: string;
}

@Component({
  selector: 'app-host',
  imports: [SliderComponent],
  template: `
    <app-slider
      aria-label="Буквы"
      [slides]="slides()"
      [initialId]="initialId"
      [initialIndex]="initialIndex"
      [disabled]="disabled()"
      (change)="seen.push($event)"
    >
      <ng-template let-card
        ><span>{{ card.id }}</span></ng-template
      >
    </app-slider>
  `,
})
class HostComponent {
  slides = signal<Card[]>([]);
  disabled = signal(false);
  initialId?: string;
  initialIndex = 0;
  seen: SliderChange<Card>[] = [];
  slider = viewChild.required<SliderComponent<Card>>(SliderComponent);
}

const cards = (ids: string): Card[] => Array.from(ids, (id) => ({ id }));

describe('SliderComponent', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;

  beforeEach(() => {
    vi.useFakeTimers();
    // a card is 300 px wide
    vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(300);
    fixture = TestBed.createComponent(HostComponent);
    host = fixture.componentInstance;
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  const settle = (ms = 400): void => {
    fixture.detectChanges();
    vi.advanceTimersByTime(ms);
    fixture.detectChanges();
  };
  const show = (ids: string): void => {
    host.slides.set(cards(ids));
    settle();
  };
  const told = (): string => fixture.nativeElement.querySelector('[role=status]').textContent;
  const all = (): HTMLElement[] => [...fixture.nativeElement.querySelectorAll('.card')];
  const inView = (): string[] => all().flatMap((card) => (card.inert ? [] : [card.textContent.trim()]));
  /** Drags by `distance` px in `time` ms, and waits `pause` ms before the finger leaves. */
  const drag = (distance: number, time = 1000, pause = 200): void => {
    const element = fixture.nativeElement.querySelector('app-slider');
    const send = (target: EventTarget, type: string, x: number, at: number): void => {
      const event = new PointerEvent(type, { isPrimary: true, clientX: x, clientY: 0, bubbles: true });
      Object.defineProperty(event, 'timeStamp', { value: at });
      target.dispatchEvent(event);
    };
    send(element, 'pointerdown', 0, 0);
    for (const part of [0.25, 0.5, 0.75, 1]) send(document, 'pointermove', distance * part, time * part);
    send(document, 'pointerup', distance, time + pause);
    fixture.detectChanges();
  };

  it.each([
    ['A', 1, 'A/0 '],
    ['AB', 6, 'A/0 B/1 A/0 B/1 '],
    ['ABC', 6, 'A/0 B/1 C/2 A/0 '],
    ['ABCD', 8, 'A/0 B/1 C/2 D/3 '],
    ['ABCDE', 5, 'A/0 B/1 C/2 D/3 '],
  ])('shows %s as %i cards and reports positions in the given list', (ids, drawn, reports) => {
    show(ids);
    for (let i = 0; i < 3; i++) {
      drag(-200);
      settle();
    }
    expect(all()).toHaveLength(drawn);
    expect(host.seen.map(({ item, index }) => `${item.id}/${index} `).join('')).toBe(reports);
    expect(host.seen.every(({ length }) => length === ids.length)).toBe(true);
  });

  it.each([
    ['half a card springs back', 150, 1000, 200, 'A'],
    ['one pixel more goes back', 151, 1000, 200, 'E'],
    ['to the left goes on', -151, 1000, 200, 'B'],
    ['a short flick goes on', -30, 40, 0, 'B'],
    ['a rest before the end is no flick', -30, 40, 200, 'A'],
  ])('%s', (_name, distance, time, pause, expected) => {
    show('ABCDE');
    drag(distance, time, pause);
    expect(inView()).toEqual([expected]);
  });

  it('ignores a gesture while the last move is under way', () => {
    show('ABCDE');
    drag(-200);
    vi.advanceTimersByTime(299);
    drag(-200);
    expect(inView()).toEqual(['B']);
    vi.advanceTimersByTime(1);
    drag(-200);
    expect(inView()).toEqual(['C']);
  });

  it('keeps the card in view when the list changes, else begins anew', () => {
    host.initialIndex = 1;
    show('ABCDE');
    expect(inView()).toEqual(['B']);
    drag(-200);
    settle();
    show('XYCZ');
    expect(inView()).toEqual(['C']);
    show('KLMN');
    expect(inView()).toEqual(['L']);
    show('');
    expect(all()).toHaveLength(0);
    expect(host.seen.map(({ item }) => item.id).join('')).toBe('BCCL');
  });

  it('begins with the id it is told, and finds a card by id', () => {
    host.initialId = 'D';
    show('ABCDE');
    expect(inView()).toEqual(['D']);
    host.slider().setSlideById('A', true);
    settle();
    expect(inView()).toEqual(['A']);
    host.slider().setSlideById('gone');
    settle();
    expect(inView()).toEqual(['D']);
  });

  it.each([
    ['the card that the screen names is there at once', 'XYD', 'D', false],
    ['another one slides in', 'XYZ', 'X', true],
  ])('when the card in view has gone, %s', (_, ids, expected, slides) => {
    host.initialId = 'D';
    show('ABC');
    show(ids);
    expect(inView()).toEqual([expected]);
    expect(!!fixture.nativeElement.querySelector('.sliding')).toBe(slides);
  });

  it('brings back the chosen card that the list has lacked for a while', () => {
    const inViewOf = (...lists: string[]): string =>
      lists
        .map((ids) => {
          show(ids);
          return inView().join('');
        })
        .join('');
    // Nobody has chosen the first one.
    expect(inViewOf('BACD', 'ACD', 'ABCD', '')).toBe('BAA');
    host.initialId = 'C';
    expect(inViewOf('ABCD', 'ABD', 'BCD', 'ACD')).toBe('CACC');
    // The one that stands in for it may go, too.
    expect(inViewOf('ABD', 'BD', 'BCD')).toBe('ABC');
    // Here the customer moves on himself.
    expect(inViewOf('ABD')).toBe('A');
    drag(-200);
    settle();
    expect(inViewOf('ABCD')).toBe('B');
    // The one with which the screen began is no choice of his, and here he leaves it there.
    expect(inViewOf('ACD', 'ABCD', 'ACD')).toBe('CBC');
    vi.advanceTimersByTime(10_000);
    expect(inViewOf('ABCD')).toBe('C');
    // What he has chosen also outlives a list that is loaded anew.
    drag(-200);
    settle();
    expect(inViewOf('', 'ABCD')).toBe('D');
    // In place of one that is gone for good the screen names another.
    host.initialId = 'E';
    expect(inViewOf('ABCE', 'ABC', 'ABCE')).toBe('EAE');
  });

  it('tells screen readers the card that the customer has moved into view, and the one that replaces it', () => {
    Object.defineProperty(HTMLElement.prototype, 'innerText', {
      configurable: true,
      get(this: HTMLElement) {
        return this.textContent;
      },
    });
    show('ABCDE');
    expect(told()).toBe('');
    drag(-200);
    settle();
    expect(told()).toBe('B');
    show('BACDE');
    expect(told()).toBe('');
    // He may have missed the word, so a list that comes soon after repeats it.
    for (const [ids, card] of ['ACDE A', 'ADE A', 'ABDE B', 'ADE A'].map((line) => line.split(' '))) {
      show(ids);
      expect(told()).toBe(`Буквы: ${card}`);
    }
    vi.advanceTimersByTime(10_000);
    show('ACDE');
    expect(told()).toBe('');
    show('CDE');
    expect(told()).toBe('Буквы: C');
    drag(-200);
    settle();
    show('BACDE');
    expect(told()).toBe('');
    host.slider().setSlideById('E', true);
    settle();
    expect([told(), inView()]).toEqual(['', ['E']]);
    drag(-100);
    settle();
    expect(told()).toBe('');
  });

  it('stays still while disabled', () => {
    host.disabled.set(true);
    show('ABCDE');
    drag(-200);
    expect(inView()).toEqual(['A']);
  });
});
