import { conformToMask, type MaskPosition, masks } from './masks';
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

export function getPhoneMask({ codeE164, mask }: PhoneCountry): MaskPosition[] {
  if (!codeE164) return masks.phone;
  const number = mask ? ` ${mask}` : '0'.repeat(Math.max(0, longestNumber - codeE164.length));
  return ['+', ...codeE164, ...Array.from(number, (char) => (char === '0' ? /\d/ : char))];
}

export function maskPhoneNumber(phone: string, country: PhoneCountry = {}, international = false): string {
  const { codeE164 } = country;
  const digits = (text: string): string => removeSpaces(removePhoneChars(text));
  if (international) return conformToMask(`+${digits(phone)}`, getPhoneMask(country));
  let number = codeE164 ? digits(phone) : digits(formatClipboardPhone(phone));
  const code = codeE164 || '7';
  if (number.startsWith(code)) number = number.slice(code.length);
  // Typed once more behind "+7". Ten digits are a whole number, which may begin with a 7.
  if (!codeE164 && number.startsWith('7') && number.length !== 10) number = number.slice(1);
  return conformToMask(number, getPhoneMask(country));
}
