import { newestDay, revertFormatDateDMY } from '@app/core/utils/dates';

export type OperationsPeriod = 'day' | 'week' | 'month' | '3months' | 'year';

/** First and last day, "YYYY-MM-DD". */
export type DateRange = readonly [from: string, to: string];

/** How far back each begins. */
const lengths: Readonly<Record<OperationsPeriod, { days?: number; months?: number }>> = {
  day: {},
  week: { days: 7 },
  month: { days: 29 },
  '3months': { months: 3 },
  year: { months: 12 },
};

export const isoDate = (date: Date): string => revertFormatDateDMY(date, '-');

/** Whether a day is today or yesterday. */
export function nearDay(day: string): { isToday: boolean; isYesterday: boolean } {
  const now = new Date();
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1);
  return { isToday: day === isoDate(now), isYesterday: day === isoDate(yesterday) };
}

/** Up to today, at the bank if it is later there. A month that is too short begins with its last day. */
export function countDates(period: OperationsPeriod): DateRange {
  const { days = 0, months = 0 } = lengths[period];
  const today = new Date();
  const [year, month] = [today.getFullYear(), today.getMonth() - months];
  const lastDay = new Date(year, month + 1, 0).getDate();
  return [isoDate(new Date(year, month, Math.min(today.getDate(), lastDay) - days)), newestDay()];
}

export const periodLabels: Readonly<Partial<Record<OperationsPeriod, string>>> = {
  week: 'За неделю',
  month: 'За месяц',
  '3months': 'За 3 месяца',
  year: 'За год',
};
