/*
 * Checks toasts, tooltips, spinner, clickable and translation by what ends up on the page. Toasts
 * are looked up in the whole document, as they don't stand inside a test component; the small
 * parts share one host. Both groups draw by hand before they look. Time is faked for the toasts
 * alone, so their countdown can be followed step by step.
 */
import { ApplicationRef, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { closeAllOverlays } from '@app/core/navigation/overlays';
import { ClickableComponent } from './clickable.component';
import { HelpIconComponent } from './help-icon.component';
import { SpinnerComponent } from './spinner.component';
import { ToastService } from './toast.service';
import { TooltipDirective } from './tooltip.directive';
import { translate } from './translate';

const draw = (): void => TestBed.inject(ApplicationRef).tick();

describe('the toasts of the web fields', () => {
  const shown = (): HTMLElement[] => (draw(), [...document.querySelectorAll<HTMLElement>('app-toast')]);
  // Width of the first toast's bar, or undefined when no toast is left.
  const progress = (): string | undefined => shown()[0]?.querySelector<HTMLElement>('.progress')!.style.width;
  const point = (type: string): boolean => shown()[0].dispatchEvent(new Event(type));
  let service: ToastService;

  beforeEach(() => {
    // Only the interval and the clock are faked; timeouts stay real for whatever loads or waits in
    // the meantime.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
    service = TestBed.inject(ToastService);
  });
  afterEach(() => vi.useRealTimers());

  it('closes each five seconds after it came', () => {
    service.show('a', 'error');
    expect(progress()).toBe('99%');
    // The bar loses one point in 50 ms: 99 steps take 4950 ms and bring it from 99% to 0%.
    vi.advanceTimersByTime(4950);
    expect(progress()).toBe('0%');
    service.show('b', 'error');
    expect(shown()).toHaveLength(2);
    vi.advanceTimersByTime(50);
    // The last step closes the first toast, so the bar read here is that of the second, one step
    // down from 99%.
    expect([shown().length, progress()]).toEqual([1, '98%']);
  });

  it('keeps two of the same millisecond apart, and closes by its button at once', () => {
    const action = vi.fn();
    // The faked clock stands still between these two calls, so both toasts carry the same time;
    // closing one must not take the other along.
    service.show('a', 'error', undefined, { action });
    service.show('b', 'error');
    shown()[0].querySelector('button')!.click();
    expect(action).toHaveBeenCalledOnce();
    expect(service.toasts().map(({ message }) => message)).toEqual(['b']);
  });

  it('pauses from one tap to the next, and never counts down twice as fast', () => {
    service.show('a', 'error');
    point('pointerenter');
    point('click');
    // After a tap the pause outlasts the pointer: leaving doesn't resume, and 9000 ms, well over
    // the usual life of a toast, change nothing.
    point('pointerleave');
    vi.advanceTimersByTime(9000);
    expect(progress()).toBe('99%');
    point('click');
    point('pointerleave');
    vi.advanceTimersByTime(500);
    // Ten steps fit into 500 ms and one more goes with the resuming: 99 - 11 = 88. A second
    // countdown running beside the first would end far lower.
    expect(progress()).toBe('88%');
  });

  it('closes with the lock, also when it was paused', async () => {
    service.show('a', 'error');
    // A paused toast has no countdown that could close it, so the closing must work without one.
    point('click');
    await closeAllOverlays();
    expect(shown()).toEqual([]);
  });

  // Three kinds of line break all become a double one, an object's text is translated as a key,
  // and markup keeps its tags but loses handlers and scripts.
  it.each([
    ['a\r\nb\nc\rd', 'a<br><br>b<br><br>c<br><br>d'],
    [{ text: 'Enter data' }, 'Введите данные'],
    ['<b onclick="steal()">a</b><script>steal()</script>', '<b>a</b>'],
  ])('shows %j as harmless markup', async (message, markup) => {
    service.show(message, 'error', 'All');
    expect(shown()[0].querySelector('strong')!.textContent).toBe('Все');
    // The markup arrives some time after the toast itself, hence the waiting.
    await vi.waitFor(() => expect(shown()[0].querySelector('div')!.innerHTML).toBe(markup), 10_000);
  });
});

/**
 * Holds one of each part, plus a paragraph with a tooltip but no icon, and a spinner both with and
 * without inputs.
 */
@Component({
  selector: 'app-host',
  imports: [ClickableComponent, HelpIconComponent, SpinnerComponent, TooltipDirective],
  template: `
    <app-help-icon text="<b>Как в паспорте</b>" />
    <p appTooltip text="Не значок"></p>
    <app-spinner />
    <app-spinner text="<i onclick='steal()'>Ищем</i>" customBg="red" loaderClass="wide" [diameter]="16" />
    <app-clickable (clicked)="clicks = clicks + 1">Ещё</app-clickable>
  `,
})
class HostComponent {
  clicks = 0;
}

describe('the small parts of the kit', () => {
  const create = () => {
    const fixture = TestBed.createComponent(HostComponent);
    draw();
    const all = (selector: string) => [...(fixture.nativeElement as Element).querySelectorAll<HTMLElement>(selector)];
    // Sends the events in turn to the first match and returns the texts of the tooltips then open.
    const tipsAfter = (selector: string, ...events: string[]): string[] => {
      for (const type of events) all(selector)[0].dispatchEvent(new Event(type));
      draw();
      return all('[role=tooltip]').map(({ textContent }) => textContent);
    };
    return { host: fixture.componentInstance, all, tipsAfter };
  };

  it('opens one tooltip, over an icon only', () => {
    const { tipsAfter } = create();
    expect(tipsAfter('p', 'mouseenter')).toEqual([]);
    // Pointer and focus together still open just one, and its tags appear as plain text.
    expect(tipsAfter('app-svg-icon', 'mouseenter', 'focus')).toEqual(['<b>Как в паспорте</b>']);
    expect(tipsAfter('app-svg-icon', 'mouseleave')).toEqual([]);
    expect(tipsAfter('app-svg-icon', 'focus')).toHaveLength(1);
    expect(tipsAfter('app-svg-icon', 'blur')).toEqual([]);
  });

  it('gives the spinner the look it is told', async () => {
    const { all } = create();
    const [plain, dressed] = all('app-spinner');
    // 40px is the size without a diameter.
    expect(all('app-spinner > span').map(({ style }) => style.getPropertyValue('--loader-size'))).toEqual([
      '40px',
      '16px',
    ]);
    expect([plain.style.backgroundColor, dressed.style.backgroundColor, dressed.className]).toEqual([
      '',
      'red',
      'wide',
    ]);
    await vi.waitFor(
      () => expect(all('app-spinner div').map((text) => text.innerHTML)).toEqual(['<i>Ищем</i>']),
      10_000,
    );
  });

  it('reports a click', () => {
    const { all, host } = create();
    all('app-clickable button')[0].click();
    expect(host.clicks).toBe(1);
  });

  it('leaves a text that is no key as it is', () => {
    // Plain objects inherit a property named "constructor", so a careless lookup would return a
    // function here; undefined becomes an empty text.
    expect(['All', 'constructor', undefined].map(translate)).toEqual(['Все', 'constructor', '']);
  });
});
