/** "14:30:00.000" as "14:30". */
export const shownTime = (time: string): string => time.split(':').slice(0, 2).join(':');

/** "2027-03-05 14:30:00" as "2027-03-05 14:30"; nothing without one of both. */
export function shownDayAndTime(value: string): string {
  const [day, time] = value.split(' ');
  return day && time ? `${day} ${shownTime(time)}` : '';
}
