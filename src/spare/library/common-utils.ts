import { isNativeBridgeAvailable } from '@app/platform/native';
import { safeHtml } from '@app/core/utils/safe-html';
import { isLogical, isTruthy, listByType } from '@app/core/utils/values';
import { plural } from '@app/core/utils/words';

export class CommonUtils {
  static readonly isNativeBridgeAvailable = isNativeBridgeAvailable;
  static readonly isTruthy = isTruthy;
  static readonly getArray = listByType;
  static readonly declOfNum = plural;

  static isLogical(value: unknown): boolean {
    return isLogical(value) || value === 'TRUE' || value === 'FALSE';
  }

  /** "Array", "Object", "String" … */
  static getTypeOf(value: unknown): string {
    return Object.prototype.toString.call(value).slice(8, -1);
  }

  /** The decimal text of a hexadecimal number of any length. A character that is no digit counts as 0. */
  static hex2dec(hex: string): string {
    return BigInt(`0x0${hex.replace(/[^\da-f]/gi, '0')}`).toString();
  }

  /** Copies a text with its formatting. The markup is cleaned first, because it stands in the page for a moment. */
  static async copyHtmlToClipboard(html: string): Promise<void> {
    const holder = document.createElement('div');
    holder.style.cssText = 'position: fixed; opacity: 0; user-select: text; -webkit-user-select: text';
    holder.append(await safeHtml(html));
    document.body.append(holder);
    try {
      getSelection()?.selectAllChildren(holder);
      // The clipboard plug-in takes plain text only.
      document.execCommand('copy');
    } finally {
      holder.remove();
    }
  }
}
