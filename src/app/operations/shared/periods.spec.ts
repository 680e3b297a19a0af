import { afterEach, expect, it, vi } from 'vitest';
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
