import { removeAllButNumbers } from './text';

export const isRussianCode = (code: unknown): boolean => code === '7' || code === '8';

/** "+7" and ten digits of a Russian number however it was written; anything else as it came. */
export function formatClipboardPhone(phone: string): string {
  if (/\p{L}/u.test(phone)) return phone;
  const digits = removeAllButNumbers(phone);
  // "+8…" is a country in Asia, but no country has "+89": that is a Russian mobile number written with 8.
  const code = phone.includes('+') ? /^(7|89)/ : /^[78]/;
  const isWhole = code.test(digits) ? digits.length === 11 : digits.length === 10 && !phone.includes('+');
  return isWhole ? `+7${digits.slice(-10)}` : phone;
}

/** The mobile numbers of Kazakhstan, which has the same calling code as Russia. */
const isKazakh = (number: string): boolean => /^7([04]|7[15-8])/.test(number);

/** Whether a phone with a digit too many has its calling code twice. Undefined: nobody can tell. */
export function hasCodeTwice(phone: string, code: string): boolean | undefined {
  const number = removeAllButNumbers(phone).slice(code.length);
  if (!isRussianCode(code)) return number.startsWith(code);
  if (!isRussianCode(number[0]) || !(number[1] === '9' || isKazakh(number.slice(1)))) return false;
  return isKazakh(number) ? undefined : true;
}

export const withCodeOnce = (phone: string, code: string): string =>
  `+${code}${removeAllButNumbers(phone).slice(2 * code.length)}`;
