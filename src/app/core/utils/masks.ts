/** A fixed character, or the pattern of the one character that may stand there. */
export type MaskPosition = string | RegExp;

/** The places of a text in order; or, for amounts, a function that writes the whole text as it should look. */
export type InputMask = readonly MaskPosition[] | ((text: string) => string);

/** The mask of a text field. */
export interface TextMask {
  /** False: any text. */
  readonly mask: InputMask | false;
  /** Places still to be filled are shown as "_". */
  readonly guide?: boolean;
  /** The fixed characters at the start stand in the empty field as soon as the customer enters it. */
  readonly showMask?: boolean;
}

interface NumberMaskOptions {
  readonly thousands?: string;
  readonly decimals?: number;
  readonly integerDigits?: number;
  readonly leadingZeros?: boolean;
}

const digit = /\d/;

/** "dd.dd.dddd": a digit for each d, everything else as it stands. */
export const digitMask = (places: string): MaskPosition[] =>
  Array.from(places, (place) => (place === 'd' ? digit : place));

/**
 * Numbers without sign. A comma counts as the decimal mark just like the point, since phone keyboards offer only one of
 * the two; the text always shows a point.
 */
export function numberMask({
  thousands = '',
  decimals = 0,
  integerDigits = Infinity,
  leadingZeros = false,
}: NumberMaskOptions): (text: string) => string {
  return (text) => {
    // "500.00" in a field for whole rubles is not 50 000.
    if (!decimals && !leadingZeros) text = text.replace(/[.,]\d{1,2}$/, '');
    const mark = decimals ? text.lastIndexOf(text.includes('.') ? '.' : ',') : -1;
    let integer = onlyDigits(mark < 0 ? text : text.slice(0, mark));
    if (!leadingZeros) integer = integer.replace(/^0+(?=\d)/, '');
    integer = groupThousands(integer.slice(0, integerDigits), thousands);
    return mark < 0 ? integer : `${integer || '0'}.${onlyDigits(text.slice(mark)).slice(0, decimals)}`;
  };
}

export const groupThousands = (digits: string, separator: string): string =>
  digits.replace(/\B(?=(\d{3})+$)/g, () => separator);

const onlyDigits = (text: string): string => text.replace(/\D/g, '');

export const masks = {
  account: digitMask('ddddd ddd d ddddddddddd'),
  card: digitMask('dddd dddd dddd dddd'),
  card19: digitMask('dddd dddd dddd dddd ddd'),
  cardMaestro: digitMask('dddddddd ddddddddddd'),
  cardTerm: digitMask('dd/dd'),
  date: digitMask('dd.dd.dddd'),
  docOrganCode: digitMask('ddd-ddd'),
  phone: digitMask('+7 (ddd) ddd-dddd'),
  phoneInPairs: digitMask('+7 (ddd) ddd dd dd'),
  amount: numberMask({ thousands: ' ', decimals: 2 }),
  amountWithoutSpaces: numberMask({ decimals: 2 }),
  long: numberMask({ thousands: ' ' }),
  freeNumber: numberMask({ leadingZeros: true }),
};

const limitedAmount = numberMask({ thousands: ' ', decimals: 2, integerDigits: 10 });

/** An amount typed into a slider: it can't begin with a zero or a decimal mark, and has at most ten whole digits. */
export const sliderAmountMask = (text: string): string => (/^[^1-9]$/.test(text) ? '' : limitedAmount(text));

const isSign = (place: MaskPosition): boolean => typeof place !== 'string' || /[\p{L}\d]/u.test(place);

/**
 * The text as a field with this mask shows it: fixed characters are put in, whatever fits no place is left out.
 * With the guide, "_" stands on the places still free.
 */
export function conformToMask(text: string, mask: InputMask, guide = false): string {
  if (typeof mask === 'function') return mask(text);
  const chars = Array.from(text);
  // Whether a "7" is the one of "+7" or begins the number: the text holds the mask's own signs when it is as long as
  // the mask, or when it has followed the mask so far.
  const complete = chars.filter(isSign).length >= mask.filter(isSign).length;
  let follows = true;
  let at = 0;
  let result = '';
  let fixed = '';
  for (const place of mask) {
    if (typeof place === 'string') {
      fixed += place;
      follows = (follows || complete) && chars[at] === place;
      if (follows) at++;
      continue;
    }
    while (at < chars.length && !place.test(chars[at])) at++;
    if (at >= chars.length && !guide) return result;
    result += fixed + (chars[at++] ?? '_');
    fixed = '';
    follows = true;
  }
  return result + fixed;
}

/** "##.##" and "#:\d" make a mask: each character with a definition stands for one character of that kind. */
export function createMaskFromStringAndDefinitions(mask: string, definitions: string): MaskPosition[] {
  const patterns = new Map(definitions.split(';').map((definition) => [definition[0], definition.slice(2)] as const));
  return Array.from(mask, (char) => (patterns.get(char) ? new RegExp(patterns.get(char)!) : char));
}

/** The text of a pattern that a text filling the mask matches. */
export const createRegexpFromMask = (mask: readonly MaskPosition[]): string =>
  mask.map((place) => (typeof place === 'string' ? `[${place}]` : place.source.replaceAll('/', ''))).join('');

export const isEqualsRegExp = (a: unknown, b: unknown): boolean =>
  a instanceof RegExp && b instanceof RegExp && String(a) === String(b);
