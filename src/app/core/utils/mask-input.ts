import type { MaskitoOptions, MaskitoPostprocessor, MaskitoPreprocessor } from '@maskito/core';
import { maskitoAddOnFocusPlugin, maskitoRemoveOnBlurPlugin } from '@maskito/kit';
import { conformToMask, type InputMask, type TextMask } from './masks';
import { formatClipboardPhone } from './phones';
import { removeSpaces } from './text';

type PlacesMask = Exclude<InputMask, (text: string) => string>;

/** What the mask of an input field needs to work while the customer types; null without a mask. */
export function maskitoOptions(textMask: TextMask | null | undefined): MaskitoOptions | null {
  const mask = textMask?.mask;
  if (!mask) return null;
  if (typeof mask === 'function') {
    return { mask: /^.*$/, preprocessors: [markThatFits(mask), stepOverBlank], postprocessors: [rewrite(mask)] };
  }
  const prefix = fixedStart(mask);
  return {
    mask: [...mask],
    preprocessors: prefix.startsWith('+7') ? [wholePhone(mask), eightInFront(prefix)] : [],
    plugins: textMask.showMask ? [maskitoAddOnFocusPlugin(prefix), maskitoRemoveOnBlurPlugin(prefix)] : [],
  };
}

/** "+7 (" of a phone mask. */
export function fixedStart(mask: PlacesMask): string {
  const start = mask.findIndex((place) => typeof place !== 'string');
  return mask.slice(0, start).join('');
}

/** Refuses a decimal mark that the mask would drop, or take for a new one: it would turn 12.3 into 123. */
function markThatFits(mask: (text: string) => string): MaskitoPreprocessor {
  const marks = (text: string): number => text.split('.').length;
  return ({ elementState, data }) => {
    const { value, selection } = elementState;
    const [before, after] = [value.slice(0, selection[0]), value.slice(selection[1])];
    const fits = !/^[.,]$/.test(data) || marks(mask(before + data + after)) > marks(before + after);
    return { elementState, data: fits ? data : '' };
  };
}

/** The blank between thousands can't be deleted: the caret goes past it. */
const stepOverBlank: MaskitoPreprocessor = ({ elementState, data }, action) => {
  const { value, selection } = elementState;
  const [from, to] = selection;
  if (!action.startsWith('delete') || removeSpaces(value.slice(from, to))) return { elementState, data };
  const caret = action === 'deleteForward' ? to : from;
  return { elementState: { value, selection: [caret, caret] }, data };
};

/** Writes the text anew and keeps the caret behind the character it was behind. */
function rewrite(mask: (text: string) => string): MaskitoPostprocessor {
  return (state) => {
    const text = mask(state.value);
    if (text === state.value) return state;
    const before = removeSpaces(mask(state.value.slice(0, state.selection[1]))).length;
    let caret = 0;
    for (let seen = 0; seen < before && caret < text.length; caret++) if (text[caret] !== ' ') seen++;
    return { value: text, selection: [caret, caret] };
  };
}

/** Many type the 8 of "8 912…" behind "+7", too. No number goes on with a 9 there, so it gives way. */
function eightInFront(prefix: string): MaskitoPreprocessor {
  const start = { value: prefix, selection: [prefix.length, prefix.length] } as const;
  return ({ elementState, data }) => {
    const isMobile = data === '9' && [`${prefix}7`, `${prefix}8`].includes(elementState.value);
    return { elementState: isMobile && elementState.selection[0] > prefix.length ? start : elementState, data };
  };
}

/** A whole number that is pasted or filled in replaces what is there, with or without "+7" or "8". */
function wholePhone(mask: PlacesMask): MaskitoPreprocessor {
  return ({ elementState, data }, action) => {
    const text = action === 'insert' ? data : elementState.value;
    const phone = formatClipboardPhone(text);
    if (!/^\+7\d{10}$/.test(phone) || action.startsWith('delete') || conformToMask(phone, mask) === text) {
      return { elementState, data };
    }
    const selection = [phone.length, phone.length] as const;
    return action === 'insert'
      ? { elementState: { value: '', selection: [0, 0] }, data: phone }
      : { elementState: { value: phone, selection }, data };
  };
}
