import { formatClipboardPhone } from './phone-number';
import { removeAllButNumbers, removeSpaces } from './text';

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
  /** So many characters can be typed. What is pasted stays whole: cut to fit, it might name something else. */
  readonly longest?: number;
  /** The calling code of a phone, if the customer may type it although it is there. */
  readonly code?: string;
  /** A name may be typed over the whole number: the customer looks for a contact. */
  readonly orName?: boolean;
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

/** Whether the mask makes a typed comma the point of a number. Other functions write messages or whole numbers. */
export const isDecimal = (mask: InputMask | false | undefined): boolean =>
  typeof mask === 'function' && mask('0,5') === '0.5';

/** A number as the customer reads and writes it. The form and the bank hold it with a point. */
export const withComma = (number: string): string => number.replace('.', ',');

/** Numbers without sign. The text always shows a point, whatever mark was typed or pasted. */
export function numberMask({
  thousands = '',
  decimals = 0,
  integerDigits = Infinity,
  leadingZeros = false,
}: NumberMaskOptions): (text: string) => string {
  return (text) => {
    if (leadingZeros) return removeAllButNumbers(text).slice(0, integerDigits);
    const [whole, fraction] = splitSum(text, decimals);
    const integer = groupThousands(whole.replace(/^0+(?=\d)/, '').slice(0, integerDigits), thousands);
    return fraction === undefined ? integer : `${integer || '0'}.${fraction.slice(0, decimals)}`;
  };
}

/**
 * The sum of a text, as digits before and behind the decimal mark. Of several numbers nobody knows which is meant. The mark
 * is the last comma or point with digits behind it, unless it stands twice and only groups the thousands. A text may also
 * end with the mark just typed.
 */
function splitSum(text: string, decimals: number): [whole: string, fraction?: string] {
  // Brackets explain the sum: "1 500 (одна тысяча пятьсот) руб. 00 коп."
  const inFigures = text
    .replace(/\(\D[^)]*\)(?!\s*\d)/g, '')
    .replace(/(?<![.,]\d\d?\s*)\s*(₽|р[а-я]*)\.?\s*(?=\d\d\s*к(оп|[^а-я]|$))/i, '.');
  const [sum = '', ...others] = inFigures.match(/(^[.,]|\d)[\d\p{Zs}'’\p{Cf}]*([.,](?!\s)[\d'’\p{Cf}]*)*/gu) ?? [];
  if (others.length) return [''];
  const at = sum.search(/[.,][^.,]*\d\D*$/);
  if (at < 0) return [removeAllButNumbers(sum), decimals && /[.,]$/.test(sum) ? '' : undefined];
  const fraction = removeAllButNumbers(sum.slice(at));
  // Where there are no decimals, "1.500" can only be thousands. So it is in a message: "1,500 рублей".
  const inMessage = /[\p{L}\p{Sc}]/u.test(text) && /^[1-9]\d{0,2}$/.test(sum.slice(0, at));
  const groups = fraction.length === 3 && (!decimals || inMessage || sum.indexOf(sum.charAt(at)) < at);
  return groups ? [removeAllButNumbers(sum)] : [removeAllButNumbers(sum.slice(0, at)), decimals ? fraction : undefined];
}

/**
 * The digits of a number that stands among other things in a message. Of several that would fit nobody knows which is
 * meant. The time of a date and the term of a card belong to no number, but "7804007320/780401001" is two.
 */
export function onlyNumber(text: string, fits: (length: number) => boolean): string | undefined {
  const numbers = text.match(/(?<!\d:?|\b\d\d?\/)\d(?:[ \u00a0\u202f.-]*\d)*(?!:?\d|\/\d\d?\b)/g) ?? [];
  const [number, ...others] = new Set(numbers.map(removeAllButNumbers).filter(({ length }) => fits(length)));
  return others.length ? undefined : number;
}

/**
 * Codes are copied in groups: "182 1 06 04012…". What has letters stays as it is, unless they stand beside a whole code.
 */
const ungrouped = (text: string): string =>
  /\p{L}/u.test(text) ? (onlyNumber(text, (length) => length >= 20) ?? text) : removeAllButNumbers(text);

/** Blanks group the digits of a paper. Its other signs belong to it: "1-АБ", "12/345". */
const paper = (text: string): string => (/[^\d\s\p{Cf}]/u.test(text) ? text : removeAllButNumbers(text));

/** How a passport writes its series and its number: "40 12 № 118203". */
const wholePassport = /^[^\d\p{L}]*(\d\d)\s*(\d\d)[^\d\p{L}]*(\d{6})[^\d\p{L}]*$/u;

/** What a message says beside them: "Паспорт РФ: серия 40 12 номер 118203, выдан 05.03.2024". */
const passportWords = /паспорт(\s+РФ)?|серия|номер|выдан.*/gis;

const ofPassport = (part: string) => (text: string) =>
  paper(text.replace(passportWords, '')).replace(wholePassport, part);

/** Phones write such a code in small letters, invoices in groups. */
const swift = (text: string): string => removeSpaces(text).toUpperCase();

export const groupThousands = (digits: string, separator: string): string =>
  digits.replace(/\B(?=(\d{3})+$)/g, () => separator);

const amountWithoutSpaces = numberMask({ decimals: 2 });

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
  amountWithoutSpaces,
  /** Without its words "79,455 ₽" is no sum in thousands. The sign in their place keeps "1 USD 79,45 ₽" two numbers. */
  rate: (text: string) => amountWithoutSpaces(text.replace(/[\p{L}\p{Sc}]/gu, '|')),
  long: numberMask({ thousands: ' ' }),
  freeNumber: numberMask({ leadingZeros: true }),
  code: ungrouped,
  paper,
  // Copied as a whole, a passport gives each of the two fields its part.
  passportSeries: ofPassport('$1$2'),
  passportNumber: ofPassport('$3'),
  swift,
  // Saved payees are also looked for by their names.
  iban: (text: string) => (/^\s*[a-z]{2}\s*\d\d/i.test(text) ? swift(text) : text),
};

const limitedAmount = numberMask({ thousands: ' ', decimals: 2, integerDigits: 10 });

/** An amount typed into a slider: it can't begin with a zero or a decimal mark, and has at most ten whole digits. */
export const sliderAmountMask = (text: string): string => (/^[^1-9]$/.test(text) ? '' : limitedAmount(text));

export const isSign = (place: MaskPosition): boolean => typeof place !== 'string' || /[\p{L}\d]/u.test(place);

/** "+7 (" of a phone mask. */
export function fixedStart(mask: readonly MaskPosition[]): string {
  const start = mask.findIndex((place) => typeof place !== 'string');
  return mask.slice(0, start).join('');
}

/** The text with its Russian number, if there is one, written with "+7". */
const withCode = (text: string): string => formatClipboardPhone(text.replace(/\p{L}+/gu, ''));

/**
 * Whether the text is a phone that this mask has no room for: another country's, or one with too many digits. Cut to fit,
 * it would be somebody else's.
 */
export function isForeign(text: string, mask: InputMask | false | undefined): boolean {
  if (typeof mask !== 'object' || mask[0] !== '+') return false;
  const code = removeAllButNumbers(fixedStart(mask));
  const places = mask.filter(isSign).length;
  const digits = removeAllButNumbers(code === '7' ? withCode(text) : text);
  const longest = text.includes('+') ? code.length : places - code.length;
  return digits.length > places || (digits.length > longest && !digits.startsWith(code));
}

/**
 * The text as a field with this mask shows it: fixed characters are put in, whatever fits no place is left out.
 * With the guide, "_" stands on the places still free. A foreign phone stays as it is.
 */
export function conformToMask(text: string, mask: InputMask, guide = false): string {
  if (typeof mask === 'function') return mask(text);
  if (isForeign(text, mask)) return text;
  // No Russian number begins with 79 or 89, so that 7 or 8 is the country code.
  if (fixedStart(mask).startsWith('+7')) text = withCode(text).replace(/^\D*[78](?=\D*9)/, '+7');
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
    while (at < chars.length && !place.test(chars[at] ?? '')) at++;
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

/** @spare */
export const isEqualsRegExp = (a: unknown, b: unknown): boolean =>
  a instanceof RegExp && b instanceof RegExp && String(a) === String(b);

/** What the customer typed of a masked text. A fixed character that is the placeholder counts as typed. */
export const stripMask = (text: string, mask: readonly MaskPosition[], placeholder?: string): string =>
  Array.from(text)
    .filter((_, index) => typeof mask[index] !== 'string' || mask[index] === placeholder)
    .join('');
