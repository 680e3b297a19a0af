import { describe, expect, it } from 'vitest';
import type { SbpCountryCode } from '../sbp.types';
import { initialCountry, isWholeNumber, readContact } from './phone-countries';

const country = (codeE164: string, countryName: string, mask?: string): SbpCountryCode => ({
  id: codeE164,
  codeE164,
  countryName,
  mask,
});
const armenia = country('374', 'Армения', '00 000-000');
const russia = country('7', 'РОССИЙСКАЯ ФЕДЕРАЦИЯ', '000 000-00-00');
const tajikistan = country('992', 'Таджикистан');
const kazakhstan = country('7', 'Казахстан', '000 000-00-00');
const all = [armenia, russia, tajikistan];

describe('phones of several countries', () => {
  it.each([
    ['992 123-45-67', all, '79921234567', russia],
    ['+992 12 345 6789', all, '992123456789', tajikistan],
    ['8 (916) 555-01-34', all, '79165550134', russia],
    ['+374 10 123456', all, '37410123456', armenia],
    ['992 123-45-67', [armenia, tajikistan], '9921234567', tajikistan],
    ['+84 91 234 56 78', all, '84912345678', undefined],
    ['+8 916 555-01-34', all, '79165550134', russia],
    ['+44 20 7946 0000', all, '442079460000', undefined],
  ])('reads the contact %s', (phone, countries, digits, found) => {
    expect(readContact(phone, countries)).toEqual({ digits, country: found });
  });

  it.each([
    [russia, russia],
    [kazakhstan, kazakhstan],
    [armenia, russia],
  ])('finds the country of a code that two share, while $countryName is chosen', (chosen, found) => {
    expect(readContact('+7 905 000-00-00', [kazakhstan, ...all], chosen).country).toBe(found);
  });

  it.each([
    ['7', undefined, false],
    ['79165550134', undefined, true],
    ['791655501345', undefined, false],
    ['7916555013', russia, false],
    ['79165550134', russia, true],
    ['992', tajikistan, false],
    ['9921234', tajikistan, true],
    ['9921234567890123', tajikistan, false],
  ])('takes %s as a whole number: %s', (digits, of, expected) => {
    expect(isWholeNumber(digits, of)).toBe(expected);
  });

  it('begins with Russia, or with the first of the list', () => {
    expect([initialCountry(all), initialCountry([tajikistan]), initialCountry([])]).toEqual([
      russia,
      tajikistan,
      undefined,
    ]);
  });
});
