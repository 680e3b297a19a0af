import { parseAmount } from '@app/core/utils/money';
import { formatClipboardPhone } from '@app/core/utils/phones';
import * as text from '@app/core/utils/text';

export class StringsUtils {
  static readonly removeAllButNumbers = text.removeAllButNumbers;
  static readonly removeSpaces = text.removeSpaces;
  static readonly removeSpacesOrDots = text.removeSpacesOrDots;
  static readonly removePhoneChars = text.removePhoneChars;
  static readonly unescapeUnicode = text.unescapeUnicode;
  static readonly formatClipboardPhone = formatClipboardPhone;
  static readonly parseAmount = parseAmount;
  static readonly transliterateString = text.transliterateString;

  static replaceNbsps(value: string): string {
    return value && value.replaceAll('\u00a0', ' ');
  }

  /** Whether the text holds nothing but Latin letters and blanks. */
  static checkEngInput(value: string | null | undefined): boolean {
    return /^[a-z\s]*$/i.test(value ?? '');
  }

  /** Matches a run of the given characters, with blanks around it. */
  static generateRegExpFromString(characters: string | null | undefined): RegExp {
    return new RegExp(`\\s*[${(characters ?? '').replace(/[^а-яёa-z\d]/gi, '\\$&')}]+\\s*`);
  }
}
