import { conformToMask, type InputMask, type MaskPosition, masks } from '../masks';
import { formatClipboardPhone } from '../phones';

export class MasksUtils {
  static readonly cardMask = masks.card;
  static readonly accountNumberMask = masks.account;
  static readonly phoneMask = masks.phoneInPairs;
  static readonly dateMask = masks.date;
  static readonly freeNumberMask = masks.freeNumber;
  static readonly amountMask = masks.amount;

  static conformPhoneMask(phone: string): string {
    return MasksUtils.conformToMask(formatClipboardPhone(phone), MasksUtils.phoneMask);
  }

  static conformToMask(text: string, mask: InputMask, guide = false): string {
    return text && conformToMask(text, mask, guide);
  }

  /** What the customer typed of a masked text. A fixed character that is the placeholder counts as typed. */
  static stripMask(text: string, mask: readonly MaskPosition[], placeholder?: string): string {
    return Array.from(text)
      .filter((_, index) => typeof mask[index] !== 'string' || mask[index] === placeholder)
      .join('');
  }
}
