import { Component, inject, signal, ViewContainerRef } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Outcomes } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { outcomeSeen, tellsOutcome } from './tells-outcome';
import { UnansweredOrders } from './unanswered-orders';

@Component({ template: '' })
class ResultComponent {
  readonly id = signal<string | undefined>(undefined);
  readonly isInDoubt = signal(false);

  constructor() {
    tellsOutcome(this.id, () => this.isInDoubt() || !!this.id());
  }
}

@Component({ selector: 'app-form', template: '' })
class FormComponent {
  readonly seen = outcomeSeen();
}

@Component({ selector: 'app-outlet', template: '' })
class OutletComponent {
  readonly pages = inject(ViewContainerRef);
}

/** Puts the result on a page of the app; delivers the page. */
function pageWith({ nativeElement }: ComponentFixture<ResultComponent>): Element {
  const page = document.createElement('div');
  page.className = 'ion-page';
  page.append(nativeElement as Node);
  document.body.appendChild(document.createElement('ion-router-outlet')).append(page);
  return page;
}

const holds = (): boolean => [...TestBed.inject(Outcomes)].some((isInView) => isInView());

beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout'] }));
afterEach(() => {
  document.body.replaceChildren();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

interface Moment {
  isLate?: boolean;
  page?: string;
  isCovered?: boolean;
  isLeft?: boolean;
}

it.each<[string, Moment, string[][]]>([
  ['strikes the order out once its outcome is there', {}, [['7']]],
  ['waits until the customer is back from another app', { isLate: true }, [['7']]],
  ['keeps the order when he comes back to the lock', { isLate: true, page: 'pin' }, []],
  ['keeps the order when its result was gone by then', { isLate: true, isLeft: true }, []],
  ['strikes it out at once when he steps on by himself', { isLeft: true }, [['7']]],
  ['keeps it when the lock falls before he can read', { page: 'pin', isLeft: true }, []],
  ['strikes it out when he steps on to a page that covers it', { isCovered: true }, [['7']]],
])('%s', async (_, { isLate = false, page = 'sbp-details', isCovered = false, isLeft }, struck) => {
  const strikeOut = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: UnansweredOrders, useValue: { strikeOut } }] });
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(isLate);
  const result = TestBed.createComponent(ResultComponent);
  const view = pageWith(result);
  await result.whenStable();
  expect(strikeOut, 'the outcome is still in doubt').not.toHaveBeenCalled();

  result.componentInstance.id.set('7');
  await result.whenStable();
  await vi.advanceTimersByTimeAsync(900);
  expect(strikeOut, 'nobody reads so quickly').not.toHaveBeenCalled();

  TestBed.inject(NavigationService).current.set(page);
  view.classList.toggle('ion-page-hidden', isCovered);
  if (isLeft) result.destroy();
  hidden.mockReturnValue(false);
  if (isLate) document.dispatchEvent(new Event('visibilitychange'));
  await vi.advanceTimersByTimeAsync(1000);
  expect(strikeOut.mock.calls).toEqual(struck);
});

it('waits until the customer has closed an alert that lies over the outcome', async () => {
  const strikeOut = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: UnansweredOrders, useValue: { strikeOut } }] });
  const alert = document.body.appendChild(document.createElement('ion-alert'));
  const result = TestBed.createComponent(ResultComponent);
  result.componentInstance.id.set('7');
  await result.whenStable();
  await vi.advanceTimersByTimeAsync(5000);
  expect(strikeOut).not.toHaveBeenCalled();
  alert.remove();
  await vi.advanceTimersByTimeAsync(1000);
  expect(strikeOut).toHaveBeenCalledExactlyOnceWith('7');
});

it('strikes the order out when its outcome comes while the customer is leaving', async () => {
  const strikeOut = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: UnansweredOrders, useValue: { strikeOut } }] });
  const outlet = TestBed.createComponent(OutletComponent);
  const result = outlet.componentInstance.pages.createComponent(ResultComponent);
  await outlet.whenStable();
  // As Ionic does with a page that begins to leave.
  result.changeDetectorRef.detach();
  result.instance.id.set('7');
  await outlet.whenStable();
  result.destroy();
  await vi.advanceTimersByTimeAsync(0);
  expect(strikeOut).toHaveBeenCalledExactlyOnceWith('7');
});

it.each([
  ['that he has read', '7', 1000, 'leaves', 0],
  ['that he could not read, once he has', '7', 900, 'comes back to it', 1000],
  ['that nobody knows', undefined, 1000, 'leaves', 0],
])('an outcome %s holds no link back when the customer left the app', async (_, id, before, until, after) => {
  const strikeOut = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: UnansweredOrders, useValue: { strikeOut } }] });
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(false);
  const look = async (away: boolean): Promise<void> => {
    hidden.mockReturnValue(away);
    document.dispatchEvent(new Event('visibilitychange'));
    await vi.advanceTimersByTimeAsync(0);
  };
  const result = TestBed.createComponent(ResultComponent);
  await look(true);
  await look(false);
  result.componentInstance.id.set(id);
  result.componentInstance.isInDoubt.set(!id);
  await result.whenStable();
  await vi.advanceTimersByTimeAsync(before);
  expect(holds(), 'while he stays').toBe(true);

  await look(true);
  expect(holds(), until).toBe(!!after);
  await look(false);
  await vi.advanceTimersByTimeAsync(after);
  expect(holds()).toBe(false);
  expect(strikeOut.mock.calls).toEqual(id ? [[id]] : []);
});

it('gives him as long when the form that has told him leaves by itself', async () => {
  const strikeOut = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: UnansweredOrders, useValue: { strikeOut } }] });
  const form = TestBed.createComponent(FormComponent);
  void form.componentInstance.seen('7');
  form.destroy();
  await vi.advanceTimersByTimeAsync(900);
  expect(strikeOut).not.toHaveBeenCalled();
  expect(holds(), 'nothing covers it meanwhile').toBe(true);
  await vi.advanceTimersByTimeAsync(100);
  expect(strikeOut).toHaveBeenCalledExactlyOnceWith('7');
  expect(holds()).toBe(false);
});

it('is not kept in memory by the document once he has read it and gone', async () => {
  const listen = vi.spyOn(document, 'addEventListener');
  TestBed.configureTestingModule({ providers: [{ provide: UnansweredOrders, useValue: { strikeOut: vi.fn() } }] });
  const result = TestBed.createComponent(ResultComponent);
  result.componentInstance.id.set('7');
  await result.whenStable();
  await vi.advanceTimersByTimeAsync(1000);
  result.destroy();
  const calls = listen.mock.calls.filter(([type]) => type === 'visibilitychange');
  expect(calls.map(([, , options]) => (options as AddEventListenerOptions).signal?.aborted)).toEqual([true, true]);
});
