import { conformToMask, digitMask, type InputMask, type MaskPosition, masks } from './masks';
import { formatClipboardPhone } from './phones';

export class MasksUtils {
  static readonly cardMask = masks.card;
  static readonly accountNumberMask = masks.account;
  static readonly phoneMask = masks.phoneInPairs;
  static readonly dateMask = masks.date;
  static readonly monthMask = digitMask('dd');
  static readonly yearMask = digitMask('dddd');
  static readonly freeNumberMask = masks.freeNumber;
  static readonly freeNumberMaskALZ = masks.freeNumber;
  static readonly amountMask = masks.amount;

  /** No blanks, one at sign. */
  static readonly emailMask = (text: string): string =>
    text.replace(/[\s@]/g, (char, at: number) => (char === '@' && at === text.indexOf('@') ? char : ''));

  static conformPhoneMask(phone: string): string {
    return MasksUtils.conformToMask(formatClipboardPhone(phone), MasksUtils.phoneMask);
  }

  static conformToMask(text: string, mask: InputMask, guide = false): string {
    return text && conformToMask(text, mask, guide);
  }

  /** "dd.mm.yyyy" as a mask. */
  static dateFormatToDateMask(format: string): MaskPosition[] {
    return digitMask(format.replace(/[\p{L}\d_]/gu, 'd'));
  }

  /** What the customer typed of a masked text. A fixed character that is the placeholder counts as typed. */
  static stripMask(text: string, mask: readonly MaskPosition[], placeholder?: string): string {
    return Array.from(text)
      .filter((_, index) => typeof mask[index] !== 'string' || mask[index] === placeholder)
      .join('');
  }
}
