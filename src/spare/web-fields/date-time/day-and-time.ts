import { formatDateDMY } from '@app/core/utils/dates';
import type { MaskPosition } from '@app/core/utils/masks';

export const timeMask: readonly MaskPosition[] = [/[0-2]/, /\d/, ':', /[0-5]/, /\d/];

export const dayText = (day: Date): string => formatDateDMY(day, '.');

/** The local day of a "dd.mm.yyyy". Null for any other text, and for a day that the calendar hasn't. */
export function readDay(text: unknown): Date | null {
  const [, day, month, year] = /^(\d\d)\.(\d\d)\.(\d{4})$/.exec(String(text)) ?? [];
  const date = new Date(Number(year), Number(month) - 1, Number(day));
  return year && dayText(date) === text ? date : null;
}
