/** "2027-03-05" of a day, counted from today (0) in days and months. */
export function day(days: number, months = 0): string {
  const date = new Date();
  date.setHours(12, 0, 0, 0);
  if (months) {
    date.setDate(1);
    date.setMonth(date.getMonth() + months);
    const last = new Date(date.getFullYear(), date.getMonth() + 1, 0).getDate();
    date.setDate(Math.min(new Date().getDate(), last));
  }
  date.setDate(date.getDate() + days);
  return isoDay(date);
}

/** "2027-03-05" in local time. */
export const isoDay = (date: Date): string =>
  [date.getFullYear(), date.getMonth() + 1, date.getDate()].map((part) => String(part).padStart(2, '0')).join('-');

/** "05.03.2027" of "2027-03-05". */
export const withPoints = (date = ''): string => date.split('-').reverse().join('.');

/** "2027-03-09" of a fixed day of a month, counted from this one. */
export function monthly(dayOfMonth: number, months = 0): string {
  const now = new Date();
  return isoDay(new Date(now.getFullYear(), now.getMonth() + months, dayOfMonth));
}

/** "2027-03-05T09:30:00.000" in local time. */
export const stamp = (date: Date): string =>
  new Date(date.getTime() - date.getTimezoneOffset() * 60_000).toISOString().slice(0, -1);

/** "05.03.2027 09:30" in local time, as people read it. */
export const readable = (date: Date): string =>
  date.toLocaleString('ru', { dateStyle: 'short', timeStyle: 'short' }).replace(',', '');

/** "09:30" of so many days ago, but no later than this minute: what a customer does now must be the newest. */
export function past(ago: number, time: string): Date {
  return new Date(Math.min(new Date(`${day(-ago)}T${time}`).getTime(), new Date().setSeconds(0, 0)));
}
