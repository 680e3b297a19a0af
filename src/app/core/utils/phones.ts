import { conformToMask, type InputMask, masks } from './masks';
import { removePhoneChars, removeSpaces } from './text';

export const isRussianCode = (code: unknown): boolean => code === '7' || code === '8';

/** "+7" and ten digits of a Russian number however it was written; anything else as it came. */
export function formatClipboardPhone(phone: string): string {
  const digits = removeSpaces(removePhoneChars(phone));
  const begins = isRussianCode(digits[0]);
  return (digits.length === 11 && begins) || (digits.length === 10 && !begins) ? `+7${digits.slice(-10)}` : phone;
}

export interface PhoneCountry {
  /** Calling code, digits only. */
  readonly codeE164?: string;
  /** How the country writes its numbers: "0" for each digit. */
  readonly mask?: string;
}

/** Calling code and number have this many digits at most. */
const longestNumber = 15;

export function getPhoneMask({ codeE164, mask }: PhoneCountry): InputMask {
  if (!codeE164) return masks.phone;
  const number = mask ? ` ${mask}` : '0'.repeat(Math.max(0, longestNumber - codeE164.length));
  return ['+', ...codeE164, ...Array.from(number, (char) => (char === '0' ? /\d/ : char))];
}

export function maskPhoneNumber(phone: string, country: PhoneCountry = {}, international = false): string {
  let number = removeSpaces(removePhoneChars(phone));
  if (international) number = `+${number}`;
  else {
    const { codeE164 } = country;
    if (number.startsWith(codeE164 || '7')) number = number.slice((codeE164 || '7').length);
    if (!codeE164 && number.startsWith('7')) number = number.slice(1);
  }
  return conformToMask(number, getPhoneMask(country));
}
