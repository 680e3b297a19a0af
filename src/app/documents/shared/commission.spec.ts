import { Component, signal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { Commission, type CommissionAnswer } from './commission';

interface Request {
  accId: string;
  amount: string;
}

const load = vi.fn<(request: Request) => Promise<CommissionAnswer | null>>();
const showFailure = vi.fn();
const request = signal<Request | undefined>(undefined);
const windows = { modals: [] as object[], modalOpen: new Subject<boolean>() };
let debounceMs: number | undefined;

@Component({ template: '' })
class Form {
  readonly commission = new Commission({ request, load, debounceMs, button: 'Ок' });
}

let fixture: ComponentFixture<Form>;
let commission: Form['commission'];

const open = (): void => {
  fixture = TestBed.createComponent(Form);
  ({ commission } = fixture.componentInstance);
  fixture.detectChanges();
};
const enter = (amount: string): void => {
  request.set({ accId: '1', amount });
  fixture.detectChanges();
};
const shown = (): string[] => [commission.amount(), commission.total(request()?.amount)];

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetAllMocks();
  debounceMs = undefined;
  request.set({ accId: '1', amount: '1000' });
  windows.modals = [];
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertsService, useValue: { showFailure } },
      { provide: ModalsService, useValue: windows },
    ],
  });
});
afterEach(() => void vi.useRealTimers());

it.each<[string, CommissionAnswer | null, string[]]>([
  ['a text', { amount: '390.5' }, ['390,50', '1 390,50']],
  ['a number', { amount: 3 }, ['3,00', '1 003,00']],
  ['no amount', {}, ['0,00', '1 000,00']],
  ['nothing', null, ['0,00', '1 000,00']],
  ['words', 'Ведутся работы' as CommissionAnswer, ['—', '—']],
  ['what is no amount', { amount: 'много' }, ['—', '—']],
  ['the stand-in of a service that never fails', { amount: '0.00', failed: true, error: {} }, ['—', '—']],
])('shows the fee when the bank answers %s', async (_, answer, texts) => {
  load.mockResolvedValue(answer);
  open();
  expect(shown()).toEqual(['—', '—']);
  const fee = await commission.ask();
  expect(shown()).toEqual(texts);
  expect(fee).toBe(commission.fee());
  expect(showFailure).toHaveBeenCalledTimes(fee ? 0 : 1);
});

it('counts only the answer for what the form holds now', async () => {
  const late = Promise.withResolvers<CommissionAnswer>();
  load.mockReturnValueOnce(late.promise).mockResolvedValueOnce({ amount: '20' });
  open();
  const first = commission.ask();
  enter('2000');
  expect(await commission.ask()).toEqual({ amount: '20.00' });
  late.resolve({ amount: '10' });
  expect(await first).toBeUndefined();
  expect(shown()).toEqual(['20,00', '2 020,00']);

  enter('1000');
  expect(shown()).toEqual(['—', '—']);
});

it('shows a failure once, however often the customer taps meanwhile, and asks anew at the next tap', async () => {
  const error = { errorText: 'Нет связи' };
  load.mockRejectedValueOnce(error).mockResolvedValueOnce({ amount: '5' });
  open();
  const taps = [commission.ask(), commission.ask()];
  expect(await Promise.all(taps)).toEqual([undefined, undefined]);
  expect(showFailure.mock.calls).toEqual([[error, 'Ок']]);
  expect(await commission.ask()).toEqual({ amount: '5.00' });
  expect(load).toHaveBeenCalledTimes(2);
});

it('takes the loader away with the answer, also while another page lies over the form', async () => {
  const during = vi.spyOn(TestBed.inject(LoaderControlService), 'during');
  load.mockResolvedValue({ amount: '5' });
  open();
  const outlet = document.createElement('ion-router-outlet');
  outlet.innerHTML = '<div class="ion-page ion-page-hidden"></div>';
  outlet.firstElementChild!.append(fixture.nativeElement as Node);
  void commission.ask();
  await during.mock.results[0].value;
  expect(commission.asking()).toBe(true);
});

it('asks again in silence for who has been told, and keeps what came without a fee', async () => {
  const answer = { failed: true, error: { errorText: 'Нет тарифа' } };
  load.mockResolvedValue(answer);
  open();
  await commission.ask();
  expect([await commission.askAgain(), commission.answer()]).toEqual([undefined, answer]);
  expect([load.mock.calls.length, showFailure.mock.calls.length]).toEqual([2, 1]);
});

describe('asking by itself', () => {
  beforeEach(() => void (debounceMs = 500));

  it('waits for a pause in the changes, and holds the paying button from the first change on', async () => {
    load.mockResolvedValue({ amount: '5' });
    open();
    await vi.advanceTimersByTimeAsync(499);
    enter('2000');
    await vi.advanceTimersByTimeAsync(499);
    expect([load.mock.calls.length, commission.asking()]).toEqual([0, true]);
    await vi.advanceTimersByTimeAsync(1);
    expect(load.mock.calls).toEqual([[{ accId: '1', amount: '2000' }]]);
    expect([commission.asking(), ...shown()]).toEqual([false, '5,00', '2 005,00']);

    request.set({ accId: '1', amount: '3000' });
    expect([commission.asking(), ...shown()]).toEqual([true, '—', '—']);
    request.set(undefined);
    expect([commission.asking(), await commission.ask()]).toEqual([false, undefined]);
  });

  it('shows a lost connection once, and again after a tap', async () => {
    load.mockRejectedValue({});
    open();
    for (const amount of ['1', '2', '3']) {
      enter(amount);
      await vi.advanceTimersByTimeAsync(500);
    }
    expect([load.mock.calls.length, showFailure.mock.calls.length, commission.asking()]).toEqual([3, 1, false]);
    await commission.ask();
    expect(showFailure).toHaveBeenCalledTimes(2);
  });

  it.each([
    ['the sum that he leaves there', '3', 1],
    ['no sum that he has typed past', '300', 0],
  ])('lets the customer finish in the editor, and then tells the failure of %s', async (_, last, told) => {
    load.mockRejectedValueOnce({ errorText: 'Сумма слишком мала' }).mockResolvedValue({ amount: '5' });
    open();
    windows.modals = [{}];
    for (const amount of ['3', last]) {
      enter(amount);
      await vi.advanceTimersByTimeAsync(500);
    }
    expect(showFailure).not.toHaveBeenCalled();
    windows.modalOpen.next(false);
    await vi.advanceTimersByTimeAsync(0);
    expect(showFailure).toHaveBeenCalledTimes(told);
  });

  it('asks nothing more when the form is gone', async () => {
    open();
    fixture.destroy();
    await vi.advanceTimersByTimeAsync(1000);
    expect(load).not.toHaveBeenCalled();
  });
});
