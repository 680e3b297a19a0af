import { removePhoneChars } from '@app/core/utils/text';

/** A number with a leading 8 is dialled as it is written, every other one as an international number. */
export function phoneLink(phone: string): string {
  const digits = removePhoneChars(phone);
  return `tel:${digits.startsWith('8') ? '' : '+'}${digits}`;
}
