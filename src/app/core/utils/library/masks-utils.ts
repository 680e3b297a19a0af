import { conformToMask, type InputMask, masks, stripMask } from '../masks';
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

  static readonly stripMask = stripMask;
}
