import { afterEach, expect, it, vi } from 'vitest';
import { countDates, type OperationsPeriod } from './periods';

afterEach(() => vi.useRealTimers());

it.each<[string, OperationsPeriod, string]>([
  ['2024-03-31', 'day', '2024-03-31'],
  ['2024-03-10', 'week', '2024-03-03'],
  ['2024-03-31', 'month', '2024-03-02'],
  ['2024-05-31', '3months', '2024-02-29'],
  ['2025-02-10', '3months', '2024-11-10'],
  ['2024-02-29', 'year', '2023-02-28'],
])('on %s the period "%s" begins on %s', (today, period, from) => {
  vi.useFakeTimers({ now: new Date(`${today}T23:30:00`) });
  expect(countDates(period)).toEqual([from, today]);
});
