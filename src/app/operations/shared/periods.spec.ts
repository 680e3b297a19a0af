import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { ModalsService } from '@app/core/alerts/modals.service';
import { PeriodChoiceService } from './period-choice.service';
import { countDates, type OperationsPeriod } from './periods';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

it.each<[string, OperationsPeriod, string]>([
  ['2024-03-31', 'day', '2024-03-31'],
  ['2024-03-10', 'week', '2024-03-03'],
  ['2024-03-31', 'month', '2024-03-02'],
  ['2024-05-31', '3months', '2024-02-29'],
  ['2025-02-10', '3months', '2024-11-10'],
  ['2024-02-29', 'year', '2023-02-28'],
])('on %s the period "%s" begins on %s', (today, period, from) => {
  vi.stubEnv('TZ', 'Europe/Moscow');
  vi.useFakeTimers({ now: new Date(`${today}T23:30:00`) });
  expect(countDates(period)).toEqual([from, today]);
});

it.each([
  ['Europe/Kaliningrad', '2024-03-10T21:30:00Z', ['2024-03-03', '2024-03-11']],
  ['Asia/Vladivostok', '2024-03-10T15:30:00Z', ['2024-03-04', '2024-03-11']],
])('in %s a week reaches to the later day, here or at the bank', (zone, now, dates) => {
  vi.stubEnv('TZ', zone);
  vi.useFakeTimers({ now: new Date(now) });
  expect(countDates('week')).toEqual(dates);
});

it('the wheels reach to the day that has already begun at the bank', async () => {
  vi.stubEnv('TZ', 'Europe/Kaliningrad');
  vi.useFakeTimers({ now: new Date('2024-03-10T21:30:00Z') });
  const [from, to] = ['2024-03-01', '2024-03-11'];
  const showModal = vi.fn().mockResolvedValueOnce('dates').mockResolvedValueOnce(from).mockResolvedValueOnce(to);
  TestBed.configureTestingModule({ providers: [{ provide: ModalsService, useValue: { showModal } }] });
  const period = await TestBed.inject(PeriodChoiceService).ask(countDates('week'));
  expect(showModal.mock.calls.slice(1).map(([, { max }]) => max as string)).toEqual([to, to]);
  expect(period).toEqual({ code: 'dates', dates: [from, to], label: '01.03.24 – 11.03.24' });
});
