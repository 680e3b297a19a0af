import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { query } from './query';
import { escapeRegExp } from './text';

export const isTruthy = (value: unknown): boolean => value === '1' || value === 1 || value === true || value === 'true';

/** For members that only "true" turns on, not "1". */
export const isTrue = (value: unknown): boolean => value === true || value === 'true';

/** Whether there is something, for members whose every value but false, 0 and the empty text means yes. */
export const isSet = (value: unknown): boolean => !!value && value !== 'false' && value !== '0';

/** Whether a value is there: 0 and false are, the empty text isn't. */
export const isPresent = (value: unknown): boolean => (value ?? '') !== '';

type Readers<T> = { readonly [Key in keyof T]?: (value: NonNullable<T[Key]>) => T[Key] };

/** The record with its named members read as the types they should have. Back ends write 12 and true as texts, too. */
export function readMembers<T extends object>(record: T, readers: Readers<T>): T {
  const result = { ...record };
  for (const name of Object.keys(readers) as (keyof T)[]) {
    const value = record[name];
    if (value !== undefined && value !== null) result[name] = readers[name]!(value);
  }
  return result;
}

/** The record with its numbers as texts: who fills a form with it, or trims its members, finds 13 as "13". */
export const withTexts = <T extends object>(record: T): T =>
  Object.fromEntries(
    Object.entries(record).map(([name, value]) => [
      name,
      typeof value === 'number' ? String(value) : (value as unknown),
    ]),
  ) as T;

export const isLogical = (value: unknown): boolean =>
  typeof value === 'boolean' || (['true', 'false', 0, 1, '0', '1'] as unknown[]).includes(value);

/** Whether a record says anything at all. */
export const isFilled = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && Object.keys(value).length > 0;

/** Whether a value names an entry of a list: codes are texts, but the bank may write the value as a number. */
export const isSameCode = (one: unknown, other: unknown): boolean => String(one ?? '') === String(other ?? '');

/** A list as it is, anything else that is there as a list of one. */
export function getArray<T>(value: readonly T[] | T | null | undefined): T[] {
  if (Array.isArray(value)) return value as T[];
  return value ? [value as T] : [];
}

/** The records of one of the bank's dictionaries. It sends a single one without a list, and none as `{}`. */
export const getRecords = <T>(answer: readonly T[] | T | null | undefined): T[] => getArray(answer).filter(isFilled);

/** A list by the kind of the value: the empty text and 0 make a list of one, a record without keys an empty list. */
export function listByType<T>(value: readonly T[] | T | null | undefined): T[] {
  if (Array.isArray(value)) return [...(value as T[])];
  const one =
    value && typeof value === 'object' ? !!Object.keys(value).length : ['string', 'number'].includes(typeof value);
  return one ? [value as T] : [];
}

/** The items by their keys, in the order of the list. `Map.groupBy` is missing before iOS 17.4. */
export function groupBy<T, K>(items: Iterable<T>, keyOf: (item: T) => K): Map<K, [T, ...T[]]> {
  const groups = new Map<K, [T, ...T[]]>();
  for (const item of items) {
    const key = keyOf(item);
    const group = groups.get(key);
    if (group) group.push(item);
    else groups.set(key, [item]);
  }
  return groups;
}

type Settings = readonly DocSetting[] | DocSetting | null | undefined;

export const getSetting = (settings: Settings, name: string): DocSetting | undefined =>
  getArray(settings).find((entry) => entry.name === name);

/** The value of a document setting. Its type is not checked: the caller names it. */
export const getDocSetting = <T = string>(settings: Settings, name: string): T | undefined =>
  getSetting(settings, name)?.value as T | undefined;

export function checkDocSetting(settings: Settings, name: string): boolean {
  const value = getSetting(settings, name)?.value;
  return value === '1' || value === 'true';
}

export function getBooleanDocSetting(settings: Settings, name: string): boolean | undefined {
  const setting = getSetting(settings, name);
  return setting && isTruthy(setting.value);
}

interface Entries {
  list?: readonly { key: string; value: unknown }[];
}

/** Lists of {key, value} in the named fields of the documents become records. */
export function convertDocsObject<T extends object>(answer: T, fields: readonly string[]): T {
  for (const doc of getArray<Record<string, unknown>>((answer as { docs?: never }).docs ?? (answer as never))) {
    for (const field of fields) {
      const { list } = (doc[field] ?? {}) as Entries;
      if (Array.isArray(list)) doc[field] = Object.fromEntries(list.map(({ key, value }) => [key, value]));
    }
  }
  return answer;
}

/**
 * A copy of what JSON can hold.
 * @spare
 */
export const deepClone = <T>(value: T): T => (value === undefined ? value : (JSON.parse(JSON.stringify(value)) as T));

function removeProps(object: object, unwanted: (value: unknown) => boolean): void {
  for (const [key, value] of Object.entries(object)) {
    if (unwanted(value)) delete (object as Record<string, unknown>)[key];
  }
}

/** Takes out everything empty, false and 0 too. */
export const clearNullProps = (object: object): void => removeProps(object, (value) => !value);

/** Takes out what is absent or the empty text. */
export const removeEmptyObjectProps = (object: object): void => removeProps(object, (value) => !isPresent(value));

/** @spare */
export const getMaxOfArray = (numbers: readonly number[]): number => Math.max(...numbers);

export function debounce<A extends unknown[]>(action: (...args: A) => void, ms: number): (...args: A) => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  return (...args) => {
    clearTimeout(timer);
    timer = setTimeout(() => action(...args), ms);
  };
}

export const sortByAlphabet = <T>(list: T[], key?: keyof T): T[] => {
  const text = (item: T): string => String((key ? item[key] : item) ?? '');
  return list.sort((a, b) => text(a).localeCompare(text(b)));
};

/**
 * A value of the address's query, "" when it has none.
 * @spare
 */
export function getParamsFromString(url: string, name: string): string {
  const [, value = ''] = new RegExp(`[?&]${escapeRegExp(name)}=([^&#]*)`).exec(url) ?? [];
  return decodeURIComponent(value.replaceAll('+', ' '));
}

/** @spare */
export function getQueryString(params: Parameters<typeof query>[0]): string {
  const text = query(params);
  return text && `?${text}`;
}
