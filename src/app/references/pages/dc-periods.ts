import { formatLongDate, readDay, readStamp } from '@app/core/utils/dates';
import { groupBy } from '@app/core/utils/values';
import { nearDay } from '@app/operations/shared/periods';
import type { DcListItem, DcPeriod } from '../dc.types';

export const periods = [
  { caption: 'За неделю', value: 'week' },
  { caption: 'За месяц', value: 'month' },
  { caption: 'За квартал', value: 'quarter' },
  { caption: 'За предыдущий квартал', value: 'previous quarter' },
  { caption: 'За год', value: 'year' },
] as const;

export type DcPeriodCode = (typeof periods)[number]['value'];

/** From the beginning of the week, month, quarter or year that it is now. */
export function periodDates(code: DcPeriodCode, today = new Date()): DcPeriod {
  const [year, month, day] = [today.getFullYear(), today.getMonth(), today.getDate()];
  const quarter = month - (month % 3);
  switch (code) {
    case 'week':
      return { beginDate: new Date(year, month, day - ((today.getDay() + 6) % 7)), endDate: today };
    case 'month':
      return { beginDate: new Date(year, month, 1), endDate: today };
    case 'quarter':
      return { beginDate: new Date(year, quarter, 1), endDate: today };
    case 'previous quarter':
      return { beginDate: new Date(year, quarter - 3, 1), endDate: new Date(year, quarter, 0) };
    case 'year':
      return { beginDate: new Date(year, 0, 1), endDate: today };
  }
}

export interface DcListGroup {
  readonly title: string;
  readonly items: readonly DcListItem[];
}

/**
 * By days in the bank's order, the newest of a day first, and what has no day last. A further page continues the day that
 * is shown last.
 */
export function prepareDocItems(list: readonly DcListItem[], shown: readonly DcListGroup[] = []): DcListGroup[] {
  const groups = new Map(shown.map(({ title, items }) => [title, [...items]]));
  // A document that was ordered meanwhile pushes the end of one page onto the next.
  const known = new Set(shown.flatMap(({ items }) => items.map(({ id }) => id)));
  const fresh = list.filter(({ id }) => !known.has(id));
  const made = ({ createStamp }: DcListItem): number => readStamp(createStamp)?.getTime() ?? 0;
  for (const [date, items] of groupBy(fresh, ({ docDate }) => readDay(docDate) ?? '')) {
    const title = titleOf(date);
    const newestFirst = items.toSorted((one, other) => made(other) - made(one));
    groups.set(title, [...(groups.get(title) ?? []), ...newestFirst]);
  }
  const isDay = ({ title }: DcListGroup): number => (title ? 1 : 0);
  return Array.from(groups, ([title, items]) => ({ title, items })).sort((one, other) => isDay(other) - isDay(one));
}

function titleOf(date: string): string {
  const { isToday, isYesterday } = nearDay(date);
  if (isToday) return 'Сегодня';
  if (isYesterday) return 'Вчера';
  const long = formatLongDate(date);
  return long && `${long} г.`;
}
