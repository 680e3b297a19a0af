/*
 * Gathers conversions, masks and checks in one injectable: many members just point to shared
 * functions, the others are worked out here. The methods keep nothing between calls, and
 * `adminConfig` is the one field that can be reassigned. `parseSvetoforData` has to run before
 * `getShieldIcon`, which reads the light stored by it.
 */
import { Injectable } from '@angular/core';
import type { AbstractControl, FormGroup, ValidatorFn } from '@angular/forms';
import * as dates from '@app/core/utils/dates';
import { digitMask, masks } from '@app/core/utils/masks';
import { query } from '@app/core/utils/query';
import * as text from '@app/core/utils/text';
import { updateValidity } from '@app/core/utils/validators';
import { isTruthy, listByType } from '@app/core/utils/values';
import { CommonUtils } from './common-utils';
import { StringsUtils } from './strings-utils';
import { parseXMLresponse } from './xml';

interface AdminConfig {
  /** The address of the customer's personal area on the web. */
  readonly persURL?: string;
  /** Where the pictures of a form's carousel lie. */
  readonly data?: { readonly host?: string };
}

/** What the check of a company found, as a traffic light ("svetofor"). */
interface Light {
  /**
   * The flags are texts, and just "true" counts: a plain truth test would take "false" for a yes.
   */
  readonly redStatements?: string;
  readonly yellowStatements?: string;
  readonly greenStatements?: string;
  mode?: string;
}

interface CheckedCompany {
  briefReportSummary?: { briefReport?: { summary?: Light } };
  svetoforData?: Light;
}

/** General conversions, formats and masks for the form engine. */
@Injectable({ providedIn: 'root' })
export class ConfigUtilService {
  static readonly amountMask = masks.amount;
  static readonly phoneMask = masks.phoneInPairs;

  readonly configURLs = { admin: '/assets/config/admin.json', version: '/assets/config/version.json' };
  readonly checkingTimeout = 500;
  readonly fingerprint = '';
  /** Nothing in the app sets it; the code that reads it works without. */
  adminConfig?: AdminConfig;

  readonly accountNumberMask = digitMask('ddddd.ddd.d.ddddddddddd');
  readonly dateMask = masks.date;
  readonly freeNumberMask = masks.freeNumber;

  readonly isTruthy = isTruthy;
  readonly getArray = listByType;
  readonly getTypeOf = CommonUtils.getTypeOf;
  readonly hex2dec = CommonUtils.hex2dec;
  readonly getURLParamsString = query;
  readonly parseXMLresponse = parseXMLresponse;
  readonly copyHtmlToClipboard = CommonUtils.copyHtmlToClipboard;

  readonly removeSpaces = text.removeSpaces;
  readonly makeOnlyNumbers = text.removeAllButNumbers;
  readonly checkEngInput = StringsUtils.checkEngInput;
  readonly emailValidator = text.emailValidator;
  readonly translitString = text.transliterateString;
  readonly unescapeUnicode = text.unescapeUnicode;

  readonly formatDateDMStrng = dates.formatDateStringDDMMMMYYYY;
  readonly formatDateString = dates.formatDateString;
  readonly formatDateStringBySeparator = dates.dateWithHyphens;
  readonly formatDateDMY = dates.formatDateDMY;
  readonly formatDateStringDMYHM = dates.formatDateStringDMYHM;
  readonly revertFormatDateDMY = dates.revertFormatDateDMY;

  static updateFormsValues(forms: readonly FormGroup[], emitEvent: boolean): void {
    for (const form of forms) updateValidity(form, emitEvent);
  }

  /**
   * Reads one argument, so it can be handed to `map` as it is. Anything but a string, such as 5 or
   * undefined, gives an empty text.
   */
  readonly capitalize = (value: unknown): string => (typeof value === 'string' ? text.titleCaseWord(value) : '');

  removePhoneChars(phone: string): string {
    return text.removeSpaces(text.removePhoneChars(phone));
  }

  phoneValidator(phone: string): boolean {
    // Expects the masked form: "+7 (912) 345 67 89" passes, "+79123456789" doesn't.
    return /\+7 \(\d{3}\) \d{3} \d\d \d\d/.test(phone);
  }

  processCheckboxValue(value: boolean | Event): boolean {
    return typeof value === 'boolean' ? value : (value.target as HTMLInputElement).checked;
  }

  /** The member of a list's entries in which the typed text is searched. */
  getFilterByFiled(typed: string): 'description' | 'caption' {
    return StringsUtils.checkEngInput(typed) ? 'description' : 'caption';
  }

  getDecimal(number: number): number {
    // Rounding goes down for negative numbers too: -2.25 gives -2.25 + 3 = 0.75, not 0.25.
    return number - Math.floor(number);
  }

  /** UTF-8 bytes, one character each. */
  utoa(value: string): string {
    // The result can be longer than the input: "Я" becomes the two characters D0 and AF.
    return Array.from(new TextEncoder().encode(value), (byte) => String.fromCharCode(byte)).join('');
  }

  stringToByte(value: string): number[] {
    // Keeps the low byte of each UTF-16 unit, so it is lossless only up to 255, as in the results
    // of `utoa` and `hexDecode`.
    return Array.from({ length: value.length }, (_, at) => value.charCodeAt(at) & 0xff);
  }

  convertJavaByteArr(bytes: readonly number[]): number[] {
    // Java's bytes are signed: 127 stays, 128 becomes -128 and 255 becomes -1.
    return bytes.map((byte) => (byte > 127 ? byte - 256 : byte));
  }

  /** Despite its name it takes decoded bytes, one character each. */
  base64toHEX(value: string): string {
    // Padding keeps two digits for each byte, so a line feed gives "0A". A character above 255
    // would give more than two and shift the pairs.
    return Array.from(value, (char) => char.charCodeAt(0).toString(16).padStart(2, '0'))
      .join('')
      .toUpperCase();
  }

  hexDecode(value: string): string {
    // Pairs are taken from the left, and what forms no pair stays: "41g" gives "Ag".
    return value.replace(/[\da-f]{2}/gi, (pair) => String.fromCharCode(parseInt(pair, 16)));
  }

  /** Not for secrets. */
  randomString(start = 0): string {
    // The text begins with "0.", which a `start` of 2 cuts off. Its length varies.
    return Math.random().toString(36).slice(start);
  }

  isAtLeastOneValid(group: FormGroup, names: readonly string[] = []): boolean {
    // Without names, all controls of the group count. An unknown name counts as not valid, and so
    // does a disabled control.
    return (names.length ? names : Object.keys(group.controls)).some((name) => group.get(name)?.valid);
  }

  setValidatorsAndUpdate(control: AbstractControl, validators: ValidatorFn | ValidatorFn[] | null): void {
    control.setValidators(validators);
    // New validators don't judge the present value by themselves; the status would stay as it was.
    control.updateValueAndValidity();
  }

  clearValidatorsAndUpdate(control: AbstractControl, value?: unknown): void {
    control.clearValidators();
    // Only undefined keeps the value; null is written and empties the field.
    if (value !== undefined) control.setValue(value);
    control.updateValueAndValidity();
  }

  /** Gives each checked company its traffic light: the worst colour found counts. */
  parseSvetoforData<T extends CheckedCompany>(companies: T[] | T): T[] {
    const list = listByType<T>(companies);
    for (const company of list) {
      const report = company.briefReportSummary?.briefReport;
      // A report without a summary gets an empty light, and a company without a report gets
      // "not_found".
      const light = report ? (report.summary ?? {}) : { mode: 'not_found' };
      // The worst colour is asked first: red and yellow together give "_err". If no flag is
      // "true", `mode` stays as it came.
      if (light.redStatements === 'true') light.mode = '_err';
      else if (light.yellowStatements === 'true') light.mode = '_warn';
      else if (light.greenStatements === 'true') light.mode = '_suc';
      // The company itself is changed, and its light is the same object as the report's summary,
      // so `mode` appears in both.
      company.svetoforData = light;
    }
    return list;
  }

  getShieldIcon({ svetoforData: light }: CheckedCompany): { icon: string; style: string } {
    // Same order as in `parseSvetoforData`, but read from the flags, not from `mode`. Grey is left
    // for a company without a light or without a true flag.
    if (light?.redStatements === 'true') return { icon: 'svetofor_err', style: 'icon-red' };
    if (light?.yellowStatements === 'true') return { icon: 'svetofor_err', style: 'icon-yellow' };
    if (light?.greenStatements === 'true') return { icon: 'svetofor_suc', style: 'icon-green' };
    return { icon: 'svetofor_err', style: 'icon-grey' };
  }

  /** A deep copy that keeps dates and page nodes; functions are shared. */
  deepClone<T>(value: T): T {
    // Lists, nodes and dates must be caught before the last line, which would turn them into plain
    // records.
    if (Array.isArray(value)) return value.map((item: unknown) => this.deepClone(item)) as T;
    if (value instanceof Node) return value.cloneNode(true) as T;
    if (value instanceof Date) return new Date(value) as T;
    // Functions leave here together with primitives and null, uncopied.
    if (typeof value !== 'object' || !value) return value;
    // `Object(7)` becomes 7; the line below would make an empty record of it.
    if ([Number, String, Boolean].some((box) => value instanceof box)) return value.valueOf() as T;
    // Takes own enumerable properties, so an instance of a class comes out as a plain record. The
    // value must not contain itself, or the recursion wouldn't end.
    return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, this.deepClone(item)])) as T;
  }

  /** New records from a list: each property copied from the one named, or worked out. */
  objectsParser<T extends object>(
    list: readonly T[],
    map: Readonly<Record<string, keyof T | ((item: T) => unknown)>>,
  ): Record<string, unknown>[] {
    // With the map `{ b: 'a', c: ({ a }) => a * 2 }`, the record `{ a: 2 }` gives `{ b: 2, c: 4
    // }`. Properties the map doesn't name are left out.
    return list.map((item) =>
      Object.fromEntries(
        Object.entries(map).map(([key, source]) => [key, typeof source === 'function' ? source(item) : item[source]]),
      ),
    );
  }

  getCommonElementsFromArrays<T>([first = [], ...others]: readonly (readonly T[])[]): T[] {
    // The set drops duplicates and keeps the first list's order: [3, 1, 3, 2] and [1, 3] give [3,
    // 1]. No lists at all give an empty one.
    return [...new Set(first)].filter((item) => others.every((list) => list.includes(item)));
  }

  getOpStatus(operation: { status?: string; statusCaption?: string; signStatusCaption?: string }): string {
    const caption = this.capitalize(operation.statusCaption);
    // Only a new operation also shows its signing state. Missing captions count as empty texts.
    return operation.status === 'new' ? `${caption}, ${(operation.signStatusCaption ?? '').toLowerCase()}` : caption;
  }
}
