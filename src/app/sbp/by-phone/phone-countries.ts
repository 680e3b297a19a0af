import { formatClipboardPhone, getPhoneMask, isRussianCode } from '@app/core/utils/phones';
import { removeAllButNumbers } from '@app/core/utils/text';
import type { SbpCountryCode } from '../sbp.types';

/** The country that the form begins with. */
export function initialCountry(countries: readonly SbpCountryCode[]): SbpCountryCode | undefined {
  const russian = countries.filter(({ countryName }) => countryName.toLowerCase().includes('российская федерация'));
  return russian.length === 1 ? russian[0] : countries[0];
}

/**
 * A contact's number as its country writes it; without a country when none of the list fits. Of countries that share a
 * code the `chosen` one comes first, then the one that the form begins with.
 */
export function readContact(
  phone: string,
  countries: readonly SbpCountryCode[],
  chosen?: SbpCountryCode,
): { digits: string; country?: SbpCountryCode } {
  // Ten digits are a Russian number without its code, also when they begin like another country's.
  const hasRussia = countries.some(({ codeE164 }) => codeE164 === '7');
  const written = hasRussia ? formatClipboardPhone(phone) : phone;
  const digits = removeAllButNumbers(written);
  // A number with "+8" belongs to a country in Asia.
  const isRussian = isRussianCode(digits[0]) && !/\+\D*8/.test(written);
  const country = [chosen, initialCountry(countries), ...countries]
    .filter((one) => !!one)
    .find(({ codeE164 }) => digits.startsWith(codeE164) || (isRussian && isRussianCode(codeE164)));
  return { digits, country };
}

/** Whether so many digits, the code included, can be a number of that country. Without a list every number is Russian. */
export function isWholeNumber(digits: string, country?: SbpCountryCode): boolean {
  const code = country?.codeE164 ?? '7';
  const most = country ? getPhoneMask(country).filter((place) => typeof place !== 'string').length : 10;
  const count = digits.length - code.length;
  return count > 0 && (country?.mask ? count === most : count <= most);
}
