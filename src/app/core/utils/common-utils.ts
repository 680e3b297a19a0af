import { isNativeBridgeAvailable } from '@app/platform/native';
import { safeHtml } from './safe-html';
import { isLogical, isTruthy } from './values';
import { plural, type WordForms } from './words';

/** "Array", "Object", "String" … */
export const getTypeOf = (value: unknown): string => Object.prototype.toString.call(value).slice(8, -1);

/** A list by the kind of the value: the empty text and 0 make a list of one, a record without keys an empty list. */
export function listByType<T>(value: readonly T[] | T | null | undefined): T[] {
  if (Array.isArray(value)) return [...(value as T[])];
  const type = getTypeOf(value);
  const filled = type === 'Object' ? Object.keys(value as object).length > 0 : type === 'String' || type === 'Number';
  return filled ? [value as T] : [];
}

/** The decimal text of a hexadecimal number of any length. */
export const hex2dec = (hex: string): string => BigInt(`0x0${hex.replace(/[^\da-f]/gi, '0')}`).toString();

/** Copies formatted text with its format. */
export async function copyHtmlToClipboard(html: string): Promise<void> {
  const holder = document.createElement('div');
  holder.style.cssText = 'position: fixed; opacity: 0';
  holder.append(await safeHtml(html));
  document.body.append(holder);
  const selection = getSelection();
  selection?.selectAllChildren(holder);
  // The clipboard's newer interface takes no formatted text in the web views of older phones.
  document.execCommand('copy');
  selection?.removeAllRanges();
  holder.remove();
}

export class CommonUtils {
  static readonly isNativeBridgeAvailable = isNativeBridgeAvailable;
  static readonly isTruthy = isTruthy;
  static readonly getTypeOf = getTypeOf;
  static readonly getArray = listByType;
  static readonly hex2dec = hex2dec;
  static readonly copyHtmlToClipboard = copyHtmlToClipboard;

  static isLogical(value: unknown): boolean {
    return isLogical(value) || value === 'TRUE' || value === 'FALSE';
  }

  static declOfNum(count: number | string, forms: WordForms): string {
    return plural(count, forms);
  }
}
