import { Component } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ModalScrollableComponent } from '../modal-scrollable/modal-scrollable.component';
import { ModalComponent } from './modal.component';

@Component({
  selector: 'app-host',
  imports: [ModalComponent, ModalScrollableComponent],
  template: `
    <app-modal [disabledClasses]="['plain', '.group']" (close)="closed('short')">
      <p>text</p>
      <p class="plain">text</p>
      <div class="group"><b>text</b></div>
    </app-modal>
    <app-modal-scrollable (close)="closed('long')">text</app-modal-scrollable>
  `,
})
class HostComponent {
  closed = vi.fn();
}

describe('Bottom sheets', () => {
  let fixture: ComponentFixture<HostComponent>;
  const find = (selector: string): HTMLElement => fixture.nativeElement.querySelector(selector);
  const offset = (selector: string): string => {
    fixture.detectChanges();
    return find(`${selector} .sheet`).style.transform;
  };

  beforeEach(() => {
    vi.useFakeTimers();
    fixture = TestBed.createComponent(HostComponent);
    fixture.detectChanges();
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    ['p', 'translate3d(0, 40px, 0)'],
    ['.plain', 'translate3d(0, 0px, 0)'],
    ['.group b', 'translate3d(0, 0px, 0)'],
  ])('a drag on %s gives %s', (target, expected) => {
    const send = (element: EventTarget, type: string, clientY: number): void => {
      element.dispatchEvent(new PointerEvent(type, { isPrimary: true, clientY, bubbles: true }));
    };
    send(find(`app-modal ${target}`), 'pointerdown', 100);
    send(document, 'pointermove', 140);
    expect(offset('app-modal')).toBe(expected);
  });

  it('a tap beside closes both kinds of sheet, the short one after it has slid out', () => {
    vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockReturnValue(300);
    find('app-modal .beside').click();
    find('app-modal-scrollable .beside').click();
    expect(fixture.componentInstance.closed.mock.calls).toEqual([['long']]);
    vi.advanceTimersByTime(1000);
    expect(fixture.componentInstance.closed.mock.calls).toEqual([['long'], ['short']]);
  });

  it('the scrollable sheet moves only once its body has scrolled back to the top', () => {
    const body = find('app-modal-scrollable .body');
    const touch = (type: string, clientY: number): void => {
      const event = Object.assign(new Event(type, { bubbles: true, cancelable: true }), {
        changedTouches: [{ clientY }],
      });
      body.dispatchEvent(event);
    };
    touch('touchstart', 300);
    body.scrollTop = 30;
    touch('touchend', 270);
    touch('touchstart', 100);
    touch('touchmove', 120);
    expect(offset('app-modal-scrollable')).toBe('translate3d(0, 0px, 0)');
    body.scrollTop = 0;
    touch('touchmove', 180);
    expect(offset('app-modal-scrollable')).toBe('translate3d(0, 50px, 0)');
  });
});
