import { readStamp } from '@app/core/utils/dates';

/** When a payment repeats, as the form holds it. */
export interface Repetition {
  periodicity: string;
  /** 1 is Monday. */
  week: string;
  /** Day of the month. */
  month: string;
  /** Month of the quarter. */
  quarter: string;
  /** "YYYY-MM-DD" */
  repeatTo: string;
}

/**
 * Whether a payment falls on or before the last day. In a month of 30 days the 31st is the first of the next month. The
 * form begins with today as the last day: that is never enough, nothing would repeat.
 */
export function hasPayment({ periodicity, week, month, quarter, repeatTo }: Repetition, now = new Date()): boolean {
  const [year, thisMonth] = [now.getFullYear(), now.getMonth()];
  const today = new Date(year, thisMonth, now.getDate());
  const last = readStamp(repeatTo);
  const isDue = (day: Date): boolean => !!last && last > today && day >= today && day <= last;
  const day = Number(month);

  if (periodicity === 'day') return isDue(today);
  if (periodicity === 'week' && week) {
    const next = (Number(week) - today.getDay() + 7) % 7;
    return isDue(new Date(year, thisMonth, today.getDate() + next));
  }
  if (periodicity === 'month' && day) return [0, 1].some((later) => isDue(new Date(year, thisMonth + later, day)));
  if (periodicity === 'quarter' && day && quarter) {
    const first = thisMonth - (thisMonth % 3) + Number(quarter) - 1;
    return [0, 3].some((later) => isDue(new Date(year, first + later, day)));
  }
  return true;
}
