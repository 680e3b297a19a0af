import { conformToMask, digitMask, type InputMask, type MaskPosition, masks, stripMask } from '@app/core/utils/masks';
import { formatClipboardPhone } from '@app/core/utils/phones';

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

  /** Takes no blanks, and only the first at sign. */
  static readonly emailMask = (text: string): string =>
    text.replace(/[\s@]/g, (char, at: number) => (at === text.indexOf('@') ? char : ''));

  static conformPhoneMask(phone: string): string {
    return MasksUtils.conformToMask(formatClipboardPhone(phone), MasksUtils.phoneMask);
  }

  static conformToMask(text: string, mask: InputMask, guide = false): string {
    return text && conformToMask(text, mask, guide);
  }

  /** The mask for a format like "dd.MM.yyyy": a digit for each of its letters. */
  static dateFormatToDateMask(format: string | null | undefined): MaskPosition[] {
    return digitMask((format ?? '').replace(/[\p{L}\d_]/gu, 'd'));
  }

  /** A mask that is a function has no fixed places: there, everything but letters and digits goes. */
  static stripMask(text: string, mask: InputMask, placeholder?: string): string {
    return typeof mask === 'function' ? text.replace(/[^\p{L}\d]/gu, '') : stripMask(text, mask, placeholder);
  }
}
