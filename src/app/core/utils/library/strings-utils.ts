import { parseAmount } from '../money';
import { formatClipboardPhone } from '../phones';
import * as text from '../text';

export class StringsUtils {
  static readonly removeAllButNumbers = text.removeAllButNumbers;
  static readonly removeSpaces = text.removeSpaces;
  static readonly removeSpacesOrDots = text.removeSpacesOrDots;
  static readonly removePhoneChars = text.removePhoneChars;
  static readonly unescapeUnicode = text.unescapeUnicode;
  static readonly formatClipboardPhone = formatClipboardPhone;
  static readonly parseAmount = parseAmount;
}
