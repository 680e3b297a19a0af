import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { isoDate } from '@app/operations/shared/periods';
import { periodDates, prepareDocItems, type DcPeriodCode } from './dc-periods';

beforeEach(() => void vi.useFakeTimers({ now: new Date(2027, 4, 5, 12) }));
afterEach(() => void vi.useRealTimers());

it.each<[DcPeriodCode, Date, string, string]>([
  ['week', new Date(2027, 4, 5), '2027-05-03', '2027-05-05'],
  ['week', new Date(2027, 4, 9), '2027-05-03', '2027-05-09'],
  ['month', new Date(2027, 4, 5), '2027-05-01', '2027-05-05'],
  ['quarter', new Date(2027, 4, 5), '2027-04-01', '2027-05-05'],
  ['previous quarter', new Date(2027, 4, 31), '2027-01-01', '2027-03-31'],
  ['previous quarter', new Date(2027, 1, 28), '2026-10-01', '2026-12-31'],
  ['year', new Date(2027, 0, 1), '2027-01-01', '2027-01-01'],
])('%s on %s', (code, today, from, to) => {
  const { beginDate, endDate } = periodDates(code, today);
  expect([isoDate(beginDate), isoDate(endDate)]).toEqual([from, to]);
});

it('continues the last day with the next page, and shows no document twice', () => {
  const item = (id: string, docDate: string, createStamp?: string) => ({ id, docDate, createStamp });
  const first = prepareDocItems([
    item('6', 'скоро', '05.05.2027 12:00:00'),
    item('1', '2027-05-05', '2027-05-05T10:00:00'),
    item('2', '05.05.2027', '05.05.2027 11:00:00'),
    item('7', '2027-05-05', 'утром'),
    item('3', '2027-05-04'),
  ]);
  const both = prepareDocItems([item('3', '2027-05-04'), item('4', '2027-05-04'), item('5', '2026-12-31')], first);
  expect(both.map(({ title, items }) => [title, items.map(({ id }) => id)])).toEqual([
    ['Сегодня', ['2', '1', '7']],
    ['Вчера', ['3', '4']],
    ['31 декабря 2026 г.', ['5']],
    ['', ['6']],
  ]);
});
