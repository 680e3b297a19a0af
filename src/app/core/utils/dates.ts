export const twoDigits = (number: number): string => String(number).padStart(2, '0');

/** Day, month and year, the first two with two digits. */
const parts = (date: Date): string[] => [
  twoDigits(date.getDate()),
  twoDigits(date.getMonth() + 1),
  String(date.getFullYear()),
];

const turned = (text: string | null | undefined, separator: string, joint: string): string =>
  (text ?? '').split(separator).reverse().join(joint);

/**
 * Reads a time stamp of the bank: a day, a day with its time after "T" or a blank, or milliseconds. It is local unless
 * it names a zone.
 */
export function readStamp(stamp: unknown): Date | undefined {
  const text = String(stamp).trim();
  const [, day, time = '00:00'] = /^(\d{4}-\d\d-\d\d)(?:[T ](.+))?$/.exec(text) ?? [];
  const date = new Date(day ? `${day}T${time}` : /^\d{11,}$/.test(text) ? Number(text) : NaN);
  return isNaN(date.getTime()) ? undefined : date;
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

/** "2027-03-05" as "5 марта 2027"; nothing for what is no date. The phone's own formatter holds the start for 0.1 s. */
export function formatLongDate(text: string | null | undefined, withYear = true): string {
  const date = new Date((text ?? '').slice(0, 10));
  if (isNaN(date.getTime())) return '';
  const month = monthNames[date.getUTCMonth()]!.toLowerCase();
  return `${date.getUTCDate()} ${month}${withYear ? ` ${date.getUTCFullYear()}` : ''}`;
}

/** Date and time of anything that is a date; the value itself when it is none. */
export function formatDateStringDMYHM<T extends string | number | Date | null | undefined>(
  value: T,
  withSeconds = false,
  suffix = '',
): string | T {
  const date = new Date(value || NaN);
  if (isNaN(date.getTime())) return value;
  const time = [date.getHours(), date.getMinutes(), ...(withSeconds ? [date.getSeconds()] : [])];
  return `${formatDateDMY(date, '.')}${suffix} ${time.map(twoDigits).join(':')}`;
}
