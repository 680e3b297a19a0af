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
