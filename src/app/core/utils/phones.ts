import { conformToMask, isForeign, type MaskPosition, masks } from './masks';
import { formatClipboardPhone } from './phone-number';
import { removeAllButNumbers } from './text';

export { formatClipboardPhone, hasCodeTwice, isRussianCode, withCodeOnce } from './phone-number';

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
  const mask = getPhoneMask(country);
  if (isForeign(phone, mask)) return phone;
  const { codeE164 } = country;
  if (international) return conformToMask(`+${removeAllButNumbers(phone)}`, mask);
  let number = removeAllButNumbers(codeE164 ? phone : formatClipboardPhone(phone));
  const code = codeE164 || '7';
  if (number.startsWith(code)) number = number.slice(code.length);
  // Drops a 7 typed again behind "+7". Ten digits are a whole number, which may begin with a 7.
  if (!codeE164 && number.startsWith('7') && number.length !== 10) number = number.slice(1);
  return conformToMask(number, mask);
}
