import { inject, Injector, Injectable } from '@angular/core';
import { fromBase64 } from '@app/platform/base64';
import { files } from '@app/platform/files';
import { isNativeBridgeAvailable } from '@app/platform/native';
import { getContactList } from './contacts';
import { dateYYYYMMDD, formatDateString } from './dates';
import { errorMessageOf, getErrorText } from './errors';
import { masks, sliderAmountMask, type MaskPosition, type TextMask } from './masks';
import { readDecimal } from './money';
import { generateDetailsForPayment } from './payment-details';
import { formatClipboardPhone, getPhoneMask, isRussianCode, maskPhoneNumber } from './phones';
import { getProdNumber } from './product-number';
import * as text from './text';
import { calculateTruncateLimit } from './text-fitting';
import * as validators from './validators';
import * as values from './values';
import { decodeBytes } from './windows-1251';
import { dateTimeNaming, numberToCase } from './words';

export { errorMessageOf, errorMessageOf as extractErrorText };

const mimeTypes: Record<string, string> = {
  pdf: 'application/pdf',
  xls: 'application/vnd.ms-excel',
  csv: 'text/csv',
};

/** A name that came with a letter or from the bank, without anything that leads out of the folder. */
const prepareFileName = (name: string): string =>
  name
    .replace(/[/\\]/g, '')
    .replace(/^[\s.]+/, '')
    .replace(/\s+/g, '_') || 'file';

/** The small tools of every screen and service. They live in the files beside this one, by subject. */
@Injectable({ providedIn: 'root' })
export class UtilsService {
  static readonly titleCaseWord = text.titleCaseWord;
  static readonly numberToCase = numberToCase;

  readonly #injector = inject(Injector);

  readonly amountMask = masks.amount;
  readonly amountMaskWithoutSpaces = masks.amountWithoutSpaces;
  readonly amountMaskExt: TextMask = { mask: sliderAmountMask, guide: false };
  readonly freeNumberMask = masks.freeNumber;
  readonly longMask = masks.long;
  readonly accountNumberMask = masks.account;
  readonly cardMask = masks.card;
  readonly cardMaestroMask = masks.cardMaestro;
  readonly card19Mask = masks.card19;
  readonly dateMask = masks.date;
  readonly phoneMask = masks.phone;
  readonly cardTermMask = masks.cardTerm;
  readonly docOrganCodeMask = masks.docOrganCode;

  readonly isTruthy = values.isTruthy;
  readonly isLogical = values.isLogical;
  readonly getArray = values.getArray;
  readonly getSetting = values.getSetting;
  readonly getDocSetting = values.getDocSetting;
  readonly checkDocSetting = values.checkDocSetting;
  readonly getBooleanDocSetting = values.getBooleanDocSetting;
  readonly convertDocsObject = values.convertDocsObject;
  readonly deepClone = values.deepClone;
  readonly clearNullProps = values.clearNullProps;
  readonly removeEmptyObjectProps = values.removeEmptyObjectProps;
  readonly getMaxOfArray = values.getMaxOfArray;
  readonly debounce = values.debounce;
  readonly sortByAlphabet = values.sortByAlphabet;
  readonly getQueryString = values.getQueryString;
  readonly getParamsFromString = values.getParamsFromString;
  readonly getErrorText = getErrorText;

  readonly removeSpaces = text.removeSpaces;
  readonly removeSpacesOrDots = text.removeSpacesOrDots;
  readonly removePhoneChars = text.removePhoneChars;
  readonly removeAllButNumbers = text.removeAllButNumbers;
  readonly escapeRegExp = text.escapeRegExp;
  readonly isCard = text.isCard;
  readonly emailValidator = text.emailValidator;
  readonly decodeBytes = decodeBytes;

  readonly isRussianCode = isRussianCode;
  readonly formatClipboardPhone = formatClipboardPhone;
  readonly getPhoneMask = getPhoneMask;
  readonly maskPhoneNumber = maskPhoneNumber;
  readonly getContactList = getContactList;

  readonly amountNotNull = validators.amountNotNull;
  readonly ptDateValidator = validators.ptDateValidator;
  readonly updateValidity = validators.updateValidity;

  readonly dateYYYYMMDD = dateYYYYMMDD;
  readonly dateTimeNaming = dateTimeNaming;

  readonly generateDetailsForPayment = generateDetailsForPayment;
  readonly getProdNumber = getProdNumber;
  readonly base64toBlob = fromBase64;
  readonly calculateTruncateLimit = calculateTruncateLimit;

  /** On the phone: keeps the file in the cache folder and opens it in its viewer. In a browser: saves it. */
  async extractAttachment(data: Blob, fileName: string, type: string): Promise<void> {
    if (!isNativeBridgeAvailable()) return files.download(fileName, data);
    let address: string;
    try {
      address = await files.write(prepareFileName(fileName), data);
    } catch (error) {
      return console.debug('A file was not written', error);
    }
    try {
      await files.open(decodeURIComponent(address), mimeTypes[type] ?? type);
    } catch {
      const { ToastController } = await import('@ionic/angular/toast-controller');
      const toast = await this.#injector.get(ToastController).create({
        message: 'Нет подходящей программы для открытия файла данного формата',
        duration: 3000,
        cssClass: 'toast-warning',
        buttons: ['Закрыть'],
      });
      await toast.present();
    }
  }

  prepareAmount(value: unknown): number {
    return readDecimal(value) || 0;
  }

  /** "##.##" and "#:\d" make a mask: each character with a definition stands for one character of that kind. */
  createMaskFromStringAndDefinitions(mask: string, definitions: string): MaskPosition[] {
    const patterns = new Map(definitions.split(';').map((definition) => [definition[0], definition.slice(2)] as const));
    return Array.from(mask, (char) => (patterns.get(char) ? new RegExp(patterns.get(char)!) : char));
  }

  /** The text of a pattern that a text filling the mask matches. */
  createRegexpFromMask(mask: readonly MaskPosition[]): string {
    return mask.map((place) => (typeof place === 'string' ? `[${place}]` : place.source.replaceAll('/', ''))).join('');
  }

  isEqualsRegExp(a: unknown, b: unknown): boolean {
    return a instanceof RegExp && b instanceof RegExp && String(a) === String(b);
  }

  static getStatusHighlight(status: string | undefined, docType?: string): '' | 'error' | 'success' {
    if (status === 'decline' || status === 'cancel') return 'error';
    return status === 'end' || (status === 'gis_notify' && docType === 'doc_invoice_sbp') ? 'success' : '';
  }

  /** The coloured part behind a page's content. */
  changeBgHeight(height = '60%'): void {
    document.querySelector<HTMLElement>('[data-custombg="true"]')?.style.setProperty('height', height);
  }
}

/** "50% (истекла 01.02.2024)" */
export function formatExpiredDiscount(size: unknown, date: string | undefined): string | undefined {
  if (!size || !date) return undefined;
  return `${String(size).split('.')[0]}% (истекла ${formatDateString(date)})`;
}

export const formatTaxOrLegal = (first: unknown, second: unknown): unknown =>
  [first, second].find((value) => value && String(value) !== '0');
