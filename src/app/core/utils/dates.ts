export const twoDigits = (number: number): string => String(number).padStart(2, '0');

/** Day, month and year, the first two with two digits. */
const parts = (date: Date): string[] => [
  twoDigits(date.getDate()),
  twoDigits(date.getMonth() + 1),
  String(date.getFullYear()),
];

const turned = (text: string | null | undefined, separator: string, joint: string): string =>
  (text ?? '').split(separator).reverse().join(joint);

/** "05.03.2027 10:15:00" with its day as in "2027-03-05 10:15:00"; any other text as it is. */
export const isoText = (stamp: unknown): string =>
  String(stamp)
    .trim()
    .replace(/^(\d\d)\.(\d\d)\.(\d{4})/, '$3-$2-$1');

/**
 * Reads whatever the bank writes as a date: "2027-03-05" or "05.03.2027", both also with a time after "T" or a blank, or
 * milliseconds. It is local unless it names a zone. Nothing for what is no date.
 */
export function readStamp(stamp: unknown): Date | undefined {
  const text = isoText(stamp);
  const [, day, time = '00:00'] = /^(\d{4}-\d\d-\d\d)(?:[T ](.+))?$/.exec(text) ?? [];
  const read = day ? `${day}T${time}` : /^\d{11,}$/.test(text) ? Number(text) : NaN;
  const date = stamp instanceof Date ? stamp : new Date(read);
  return isNaN(date.getTime()) ? undefined : date;
}

/** The day that it is at the bank, "2027-03-05": Moscow keeps UTC+3 all year. */
const bankDay = (moment = new Date()): string =>
  new Date(moment.getTime() + 3 * 60 * 60 * 1000).toISOString().slice(0, 10);

/** Up to which day the bank has something new, "2027-03-05": the phone's, or its own where that has begun before. */
export function newestDay(): string {
  const [here, there] = [revertFormatDateDMY(new Date(), '-'), bankDay()];
  return here > there ? here : there;
}

/** The day of a stamp, "2027-03-05". The phone's time zone moves none that the bank has written out. */
export function readDay(stamp: unknown): string | undefined {
  const date = readStamp(stamp);
  if (!date || stamp instanceof Date) return date && revertFormatDateDMY(date, '-');
  const text = isoText(stamp);
  return text.includes('-') ? text.slice(0, 10) : bankDay(date);
}

export const dateYYYYMMDD = (text: string): string => turned(text, '.', '-');
/** @spare */
export const dateWithPoints = (text: string, separator: string): string => turned(text, separator, '.');
/** @spare */
export const dateWithHyphens = (text: string, separator: string): string => turned(text, separator, '-');

/** "2024-03-05T10:00" as "05.03.2024". */
export const formatDateString = (text: string): string => turned(text?.split('T')[0], '-', '.');

export const formatDateDMY = (date: Date, separator = ''): string => parts(date).join(separator);
export const revertFormatDateDMY = (date: Date, separator = ''): string => parts(date).reverse().join(separator);

export const monthNames: readonly string[] =
  'Января Февраля Марта Апреля Мая Июня Июля Августа Сентября Октября Ноября Декабря'.split(' ');

/** "05 Марта 2024" of a text, "5 Марта 2024" of a date. */
export function formatDateStringDDMMMMYYYY(date: string | Date, withYear = true): string {
  const [year, month, day] =
    typeof date === 'string' ? date.split(/[T-]/) : [date.getFullYear(), date.getMonth() + 1, date.getDate()];
  return `${day} ${monthNames[Number(month) - 1]}${withYear ? ` ${year}` : ''}`;
}

/** "5 марта 2027" of a stamp; nothing for what is no date. The phone's own formatter holds the start for 0.1 s. */
export function formatLongDate(stamp: unknown, withYear = true): string {
  const [year, month, day] = readDay(stamp)?.split('-') ?? [];
  return day ? `${Number(day)} ${monthNames[Number(month) - 1]?.toLowerCase()}${withYear ? ` ${year}` : ''}` : '';
}

/** "05.03.2027" of a stamp; words such as "бессрочно" as they came. */
export const dayText = (stamp: unknown): string => formatDateString(readDay(stamp) ?? '') || wordsOf(stamp);

/** Date and time of anything that is a date; the value itself when it is none. */
export function formatDateStringDMYHM<T>(value: T, withSeconds = false, suffix = ''): string | T {
  const date = readStamp(value);
  if (!date) return value;
  const time = [date.getHours(), date.getMinutes(), ...(withSeconds ? [date.getSeconds()] : [])];
  return `${formatDateDMY(date, '.')}${suffix} ${time.map(twoDigits).join(':')}`;
}

/** "05.03.2027, 09:30" of a stamp, with "," after the day; words as they came. */
export const momentText = (stamp: unknown, suffix = '', withSeconds = false): string =>
  wordsOf(formatDateStringDMYHM(stamp, withSeconds, suffix));

const wordsOf = (value: unknown): string => (value instanceof Date ? '' : String(value ?? ''));
