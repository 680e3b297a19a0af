import { inject, Injectable } from '@angular/core';
import { fromBase64 } from '@app/platform/base64';
import type { ApiErrorBody, HttpAnswer } from '@app/core/api/api.types';
import { AttachmentService } from '@app/core/utils/attachment.service';
import { getContactList } from '@app/core/utils/contacts';
import { dateWithPoints, dateYYYYMMDD } from '@app/core/utils/dates';
import { errorMessageOf, isPage } from '@app/core/utils/errors';
import {
  createMaskFromStringAndDefinitions,
  createRegexpFromMask,
  isEqualsRegExp,
  masks,
  sliderAmountMask,
  type TextMask,
} from '@app/core/utils/masks';
import { readDecimal } from '@app/core/utils/money';
import { generateDetailsForPayment } from '@app/core/utils/payment-details';
import { formatClipboardPhone, getPhoneMask, isRussianCode, maskPhoneNumber } from '@app/core/utils/phones';
import { getProdNumber } from '@app/core/utils/product-number';
import * as text from '@app/core/utils/text';
import { getStatusHighlight } from '@app/core/utils/document-status';
import { calculateTruncateLimit } from '@app/core/utils/text-fitting';
import * as validators from '@app/core/utils/validators';
import * as values from '@app/core/utils/values';
import { decodeBytes } from '@app/core/utils/windows-1251';
import { dateTimeNaming, numberToCase } from '@app/core/utils/words';

/**
 * The small tools of `core/utils` as one service. Screens import the single functions, to download only what they use.
 */
@Injectable({ providedIn: 'root' })
export class UtilsService {
  static readonly russianChars = text.russianChars;
  static readonly titleCaseWord = text.titleCaseWord;
  static readonly decodeURIComponentSafe = text.decodeURIComponentSafe;
  static readonly decodeSymbols = text.decodeSymbols;
  static readonly numberToCase = numberToCase;
  static readonly getStatusHighlight = getStatusHighlight;

  readonly #attachments = inject(AttachmentService);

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
  readonly getErrorText = (error: unknown): string => {
    if (error === 'serviceModeEnabled') return error;
    const failure = error as (ApiErrorBody & { error?: ApiErrorBody }) | null | undefined;
    const texts = [failure?.errorText, failure?.error?.errorText];
    return texts.find((text) => text && !isPage(text)) ?? 'Ошибка сервера';
  };
  readonly extractErrorText = errorMessageOf;

  readonly removeSpaces = text.removeSpaces;
  readonly removeSpacesOrDots = text.removeSpacesOrDots;
  readonly removePhoneChars = text.removePhoneChars;
  readonly removeAllButNumbers = text.removeAllButNumbers;
  readonly changeQuotes = text.changeQuotes;
  readonly escapeRegExp = text.escapeRegExp;
  readonly isCard = text.isCard;
  readonly emailValidator = text.emailValidator;
  readonly decodeBytes = decodeBytes;

  readonly isRussianCode = isRussianCode;
  readonly formatClipboardPhone = formatClipboardPhone;
  readonly getPhoneMask = getPhoneMask;
  readonly maskPhoneNumber = maskPhoneNumber;
  readonly getContactList = getContactList;

  readonly amountValidator = validators.amountValidator;
  readonly amountNotNull = validators.amountNotNull;
  readonly ptDateValidator = validators.ptDateValidator;
  readonly todayDateValidator = validators.todayDateValidator;
  readonly updateValidity = validators.updateValidity;

  readonly dateYYYYMMDD = dateYYYYMMDD;
  readonly dateTimeNaming = dateTimeNaming;

  readonly generateDetailsForPayment = generateDetailsForPayment;
  readonly getProdNumber = getProdNumber;
  readonly base64toBlob = fromBase64;
  readonly calculateTruncateLimit = calculateTruncateLimit;

  extractAttachment(data: Blob, fileName: string, type: string): Promise<void> {
    return this.#attachments.extractAttachment(data, fileName, type);
  }

  /** Whether the value is a plain record. An empty value is handed back. */
  isObject<T>(value: T): boolean | T {
    return value && value.constructor === Object;
  }

  /** The value at the end of a path of keys; nothing when one of them is missing. */
  getValueByKeys(object: unknown, keys: string | readonly string[]): unknown {
    return [keys].flat().reduce((value, key) => (value as Record<string, unknown> | null | undefined)?.[key], object);
  }

  uuidv4(): string {
    return crypto.randomUUID();
  }

  /** The challenge of a refused request, whichever client carried it. */
  getHeadersAuthenticate(answer: Pick<HttpAnswer, 'header'>): string | null {
    return answer.header('WWW-Authenticate');
  }

  formatDateStringBySeparator(date: string, separator: string): string | undefined {
    return dateWithPoints(date, separator) || undefined;
  }

  prepareAmount(value: unknown): number {
    return readDecimal(value) || 0;
  }

  readonly createMaskFromStringAndDefinitions = createMaskFromStringAndDefinitions;
  readonly createRegexpFromMask = createRegexpFromMask;
  readonly isEqualsRegExp = isEqualsRegExp;

  /** The coloured part behind a page's content. */
  changeBgHeight(height = '60%'): void {
    document.querySelector<HTMLElement>('[data-custombg="true"]')?.style.setProperty('height', height);
  }
}
