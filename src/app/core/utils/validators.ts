import type { AbstractControl, FormGroup, ValidationErrors } from '@angular/forms';
import { readDecimal } from './money';

/** @spare */
export const amountValidator = (text: string): boolean => /^\d+(\.\d{1,2})?$/.test(text);

export const amountNotNull = ({ value }: AbstractControl): ValidationErrors | null =>
  readDecimal(value) <= 0 ? { amountNull: true } : null;

/** Milliseconds of a "dd.mm.yyyy" that names a real day, at midnight UTC. */
function readDate(text: unknown): number {
  const parts = /^(\d\d)\.(\d\d)\.(\d{4})$/.exec(String(text)) ?? [];
  const [, day = NaN, month = NaN, year = NaN] = parts.map(Number);
  const date = new Date(Date.UTC(year, month - 1, day));
  // "31.04" would be the first of May.
  return date.getUTCMonth() === month - 1 && date.getUTCDate() === day ? date.getTime() : NaN;
}

export function ptDateValidator({ value }: AbstractControl): ValidationErrors | null {
  if (!value) return null;
  // 29 February is accepted back to 1600, any other day back to 1900.
  const from = String(value).startsWith('29.02') ? '1600' : '1900';
  return !isNaN(readDate(value)) && String(value).slice(-4) >= from ? null : { ptDate: true };
}

/**
 * Refuses a day that has already begun.
 * @spare
 */
export const todayDateValidator = ({ value }: AbstractControl): ValidationErrors | null =>
  readDate(value) < Date.now() ? { today: true } : null;

/** @spare */
export function updateValidity(group: FormGroup, emitEvent = true): void {
  for (const control of Object.values(group.controls)) control.updateValueAndValidity({ emitEvent });
}
