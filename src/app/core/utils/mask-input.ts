import {
  type MaskitoOptions,
  type MaskitoPlugin,
  type MaskitoPostprocessor,
  type MaskitoPreprocessor,
  maskitoUpdateElement,
} from '@maskito/core';
import {
  conformToMask,
  fixedStart,
  type InputMask,
  isDecimal,
  isForeign,
  isSign,
  type MaskPosition,
  onlyNumber,
  type TextMask,
  withComma,
} from './masks';
import { hasCodeTwice, withCodeOnce } from './phone-number';
import { removeAllButNumbers, removeSpaces } from './text';

type PlacesMask = Exclude<InputMask, (text: string) => string>;

/** What the mask of an input field needs to work while the customer types; null without a mask. */
export function maskitoOptions(textMask: TextMask | null | undefined): MaskitoOptions | null {
  const mask = textMask?.mask;
  if (!mask) return null;
  if (typeof mask === 'function') {
    const written = isDecimal(mask) ? (text: string) => withComma(mask(text)) : mask;
    const { longest } = textMask;
    return {
      mask: /^.*$/,
      preprocessors: [whatFits(written, longest), stepOverBlank(written), roomFor(longest)],
      postprocessors: [rewrite(written)],
    };
  }
  const prefix = fixedStart(mask);
  const { code, orName } = textMask;
  return {
    mask: ({ value }) => {
      if (orName && isName(value)) return /^.*$/;
      return [...mask, ...(code && isDoubtful(value, mask, code) ? [/\d/] : [])];
    },
    preprocessors: [
      mask[0] === '+' ? wholePhone(mask, orName) : wholeNumber(mask),
      wholeEnd(mask),
      ...(code ? [codeAgain(mask, code)] : []),
      ...(prefix.startsWith('+7') ? [eightInFront(prefix)] : []),
    ],
    plugins: textMask.showMask ? [startWhileInside(prefix)] : [],
  };
}

/**
 * The mask's beginning stands in an empty field while the customer is in it. Not taken from `@maskito/kit`: that sets up
 * a date format as it loads, which keeps the login page of a slow phone waiting for a tenth of a second.
 */
function startWhileInside(prefix: string): MaskitoPlugin {
  return (element) => {
    const enter = (): unknown => !element.value && maskitoUpdateElement(element, prefix);
    const leave = (): unknown => element.value === prefix && maskitoUpdateElement(element, '');
    element.addEventListener('focus', enter);
    element.addEventListener('blur', leave);
    return () => {
      element.removeEventListener('focus', enter);
      element.removeEventListener('blur', leave);
    };
  };
}

const filled = (value: string) => ({ value, selection: [value.length, value.length] }) as const;

/** There is room for the longest cards and codes, but most are shorter. */
const isWhole = (length: number, places: number): boolean => length > places * 0.75 && length <= places;

/** The number of a message that fills the room there is, or else nearly does. Beside a longer one it isn't the one meant. */
function numberFor(text: string, places: number): string | undefined {
  const number =
    onlyNumber(text, (length) => length === places) ?? onlyNumber(text, (length) => length > places * 0.75);
  return number && number.length <= places ? number : undefined;
}

const marks = (text: string): number => text.split(',').length - 1;

/**
 * Lets a typed character in only if the mask keeps it: dropping a second decimal mark would turn 12.3 into 123. Who pastes
 * a sum or a code means it in place of the one in the field.
 */
function whatFits(mask: (text: string) => string, longest = Infinity): MaskitoPreprocessor {
  const isOfSums = mask('07') === '7' || mask('0.5') === '0,5';
  return ({ elementState, data }, action) => {
    if (action !== 'insert' || /^\d?$/.test(data)) return { elementState, data };
    const { value, selection } = elementState;
    const [from, end] = selection;
    // Who types the mark that stands behind the caret goes past it.
    const to = end + Number(isOfSums && /^[.,]$/.test(data) && value[end] === ',');
    // Behind a decimal mark, the blank before the next thousands would begin another number.
    const after = isOfSums ? removeSpaces(value.slice(to)) : value.slice(to);
    elementState = { value: value.slice(0, to) + after, selection: [from, to] };
    const joined = (text: string): string => mask(value.slice(0, from) + text + after);
    const rest = joined('');
    if (data.length === 1) {
      const text = joined(data);
      return { elementState, data: marks(text) > marks(rest) || text.length > rest.length ? data : '' };
    }
    // Pasted text is masked on its own.
    const text = mask((mask(data).length > longest && numberFor(data, longest)) || data);
    // Zeros alone are parts of a sum, and so is what comes behind the decimal mark.
    const isSum = isOfSums && !!text && /[^0\s]/.test(data) && value[from - 1] !== ',';
    const fills = isWhole(removeAllButNumbers(text).length, longest) || joined(text).length > longest;
    const isCode = fills && /^[\d\s-]*$/.test(value + text);
    if (isSum || isCode) return { elementState: filled(''), data: text };
    if (/^\d+$/.test(data)) return { elementState, data };
    // A second decimal mark has no place.
    const clash = marks(joined(text)) < marks(rest) + marks(text);
    return { elementState: clash ? filled('') : elementState, data: text };
  };
}

/** A full field takes no further character, wherever the caret stands. */
function roomFor(longest = Infinity): MaskitoPreprocessor {
  return ({ elementState, data }) => {
    const { value, selection } = elementState;
    const isFull = value.length - (selection[1] - selection[0]) >= longest;
    return { elementState, data: isFull && data.length === 1 ? '' : data };
  };
}

/** How many characters outside the selection the customer has typed, and not the mask put in. */
const typedLength = (text: string, mask: PlacesMask, [from, to]: readonly [number, number] = [0, 0]): number =>
  Array.from(text).filter((_, at) => (at < from || at >= to) && typeof mask[at] !== 'string').length;

const placesOf = (mask: PlacesMask): number => mask.filter((place) => typeof place !== 'string').length;

/** Whether a number may stand there, and neither a letter nor a digit of the mask's own. */
const isOfDigits = (place: MaskPosition): boolean =>
  typeof place === 'string' ? !/\d/.test(place) : !/\p{L}|^\.$/u.test(place.source.replaceAll('\\d', ''));

/**
 * A card or an account that is pasted replaces the one in the field, also out of a message. What is too long changes
 * nothing: cut to fit, it would be somebody else's.
 */
function wholeNumber(mask: PlacesMask): MaskitoPreprocessor {
  const places = placesOf(mask);
  const read = (text: string): string => {
    if (!mask.every(isOfDigits)) return text;
    return numberFor(text, places) ?? (removeAllButNumbers(text).length > places ? '' : text);
  };
  return ({ elementState, data }, action) => {
    if (action !== 'insert' || data.length < 2) return { elementState, data };
    const text = read(data);
    const number = conformToMask(text, mask);
    return isWhole(typedLength(number, mask), places)
      ? { elementState: filled(''), data: number }
      : { elementState, data: text };
  };
}

/** What has no room would push out the end of a number, and make it somebody else's. It changes nothing. */
function wholeEnd(mask: PlacesMask): MaskitoPreprocessor {
  const isTaken = (sign: string): boolean => mask.some((place) => typeof place !== 'string' && place.test(sign));
  return ({ elementState, data }) => {
    const { value, selection } = elementState;
    const [from, to] = selection;
    const fits = typedLength(value, mask, selection) + Array.from(data).filter(isTaken).length <= placesOf(mask);
    const isNext = from === value.length && data.length < 2;
    if (!data || isNext || !value || fits) return { elementState, data };
    return { elementState: { value, selection: [to, to] }, data: '' };
  };
}

/** A blank that the mask would put there again, between thousands, can't be deleted: the caret goes past it. */
function stepOverBlank(mask: (text: string) => string): MaskitoPreprocessor {
  return ({ elementState, data }, action) => {
    const { value, selection } = elementState;
    const [from, to] = selection;
    const isBlank = action.startsWith('delete') && !removeSpaces(value.slice(from, to));
    if (!isBlank || mask(value.slice(0, from) + value.slice(to)) !== value) return { elementState, data };
    const caret = action === 'deleteForward' ? to : from;
    return { elementState: { value, selection: [caret, caret] }, data };
  };
}

/** Writes the text anew and keeps the caret behind the character it was behind. */
function rewrite(mask: (text: string) => string): MaskitoPostprocessor {
  return (state) => {
    const text = mask(state.value);
    // Who deleted the first digits types others in their place: ",00" and "000,00" wait for them.
    const waits = /^,\d{0,2}$/.test(state.value) || (!state.selection[1] && /^ ?0[^.]*$/.test(state.value));
    if (waits || text === state.value) return state;
    const before = removeSpaces(mask(state.value.slice(0, state.selection[1]))).length;
    let caret = 0;
    for (let seen = 0; seen < before && caret < text.length; caret++) if (text[caret] !== ' ') seen++;
    if (state.value[state.selection[1] - 1] === ' ' && text[caret] === ' ') caret++;
    return { value: text, selection: [caret, caret] };
  };
}

/** Many type "8 912…" although "+7" is there. No number begins with 89 or 79, so the 8 or 7 is dropped at the 9. */
function eightInFront(prefix: string): MaskitoPreprocessor {
  const start = { value: prefix, selection: [prefix.length, prefix.length] } as const;
  return ({ elementState, data }) => {
    const isMobile = data === '9' && [`${prefix}7`, `${prefix}8`].includes(elementState.value);
    return { elementState: isMobile && elementState.selection[0] > prefix.length ? start : elementState, data };
  };
}

/** Who types the code although it is there has digits left over at the end: then the first ones were the code. */
function codeAgain(mask: PlacesMask, code: string): MaskitoPreprocessor {
  // Where the bank doesn't tell how long the numbers are, there is room for 15 digits, which none has.
  const most = Math.min(mask.filter(isSign).length, 14);
  return ({ elementState, data }, action) => {
    const { value, selection } = elementState;
    // A word that the keyboard has put together is there already: no digit comes, and the caret may stand anywhere.
    const isNext = action === 'validation' || (/^\d$/.test(data) && selection[0] === value.length);
    const isLeftOver = isNext && removeAllButNumbers(value + data).length > most;
    if (!isLeftOver || !hasCodeTwice(value + data, code)) return { elementState, data };
    return { elementState: filled(conformToMask(withCodeOnce(value, code), mask)), data };
  };
}

/** "+7 777 123-45-678": the code typed again, or one digit too many? It stays too long, and the customer has to look. */
const isDoubtful = (phone: string, mask: PlacesMask, code: string): boolean =>
  phone.length > mask.length && hasCodeTwice(phone, code) === undefined;

const isName = (text: string): boolean => /^\p{L}\D*$/u.test(text);

/** A number that is pasted replaces what is there, with or without its code. A foreign one changes nothing. */
function wholePhone(mask: PlacesMask, orName = false): MaskitoPreprocessor {
  const prefix = fixedStart(mask);
  const read = (text: string): string => (isForeign(text, mask) ? '' : conformToMask(text, mask));
  return ({ elementState, data }, action) => {
    const { value, selection } = elementState;
    if (orName && isName(value.slice(0, selection[0]) + data + value.slice(selection[1])))
      return { elementState, data };
    // A value without the mask's prefix was filled in by the browser or the form, or put together by the keyboard.
    if (!value.startsWith(prefix) && !prefix.startsWith(value)) {
      const number = read(value);
      const caret = Math.min(read(value.slice(0, selection[1])).length, number.length);
      elementState = { value: number, selection: [caret, caret] };
    }
    if (action !== 'insert' || data.length < 2) return { elementState, data };
    const phone = read(data);
    // As many digits as the mask shows: the text begins with the code, so it is no further part of the number.
    const hasCode = removeAllButNumbers(data).length === removeAllButNumbers(phone).length;
    const replaces = phone.length === mask.length || hasCode || prefix.startsWith(value);
    return phone && replaces ? { elementState: filled(''), data: phone } : { elementState, data: phone && data };
  };
}
