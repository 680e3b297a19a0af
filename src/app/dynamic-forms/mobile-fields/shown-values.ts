import { conformToMask, type InputMask } from '@app/core/utils/masks';
import { removeSpaces } from '@app/core/utils/text';
import { isSameCode } from '@app/core/utils/values';
import type { SelectItem } from '../field-config.types';

export const textOf = (value: unknown): string => (value === false ? '' : String(value ?? ''));

const signsOf = (text: string): string => text.replace(/[^\p{L}\d]/gu, '');

/** The value in its mask, unless the mask would hide a part of what is sent. */
export function maskedText(value: unknown, mask?: InputMask): string {
  const text = textOf(value);
  if (!text || !mask) return text;
  const masked = conformToMask(text, mask);
  const isWhole =
    typeof mask === 'function'
      ? removeSpaces(masked) === removeSpaces(text)
      : signsOf(masked).length >= signsOf(text).length;
  return isWhole ? masked : text;
}

/** "14:30:00.000" as "14:30", also behind a day. */
export const shownTime = (value: unknown): string =>
  textOf(value)
    .replace(/^(\d{4}-\d\d-\d\d)T/, '$1 ')
    .split(':')
    .slice(0, 2)
    .join(':');

/** A day without the time that the bank may send with it. */
export const shownDay = (value: unknown): string => textOf(value).replace(/^(\d{4}-\d\d-\d\d)[T ].*$/, '$1');

/** The control of an autocomplete holds a code, or the entry itself once the customer has chosen one. */
export const chosenEntry = (value: unknown, items: readonly SelectItem[]): SelectItem | undefined =>
  value && typeof value === 'object' ? (value as SelectItem) : items.find((item) => isSameCode(item.value, value));
