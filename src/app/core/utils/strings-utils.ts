import { readDecimal } from './money';
import { formatClipboardPhone } from './phones';
import * as text from './text';

/** A positive amount, else 0. */
export const parseAmount = (amount: unknown): number => Math.max(0, readDecimal(amount) || 0);

export class StringsUtils {
  static readonly removeAllButNumbers = text.removeAllButNumbers;
  static readonly removeSpaces = text.removeSpaces;
  static readonly removeSpacesOrDots = text.removeSpacesOrDots;
  static readonly removePhoneChars = text.removePhoneChars;
  static readonly unescapeUnicode = text.unescapeUnicode;
  static readonly replaceNbsps = text.replaceNbsps;
  static readonly checkEngInput = text.checkEngInput;
  static readonly transliterateString = text.transliterateString;
  static readonly formatClipboardPhone = formatClipboardPhone;
  static readonly parseAmount = parseAmount;

  /** Matches a run of the characters that the text is made of. */
  static generateRegExpFromString(characters: string): RegExp {
    return new RegExp(`\\s*[${characters.replace(/[^а-яёa-z\d]/gi, '\\$&')}]+\\s*`);
  }
}
