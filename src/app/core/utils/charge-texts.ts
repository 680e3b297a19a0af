import { dayText } from './dates';

/** "50% (истекла 01.02.2024)" */
export function formatExpiredDiscount(size: unknown, date: string | undefined): string | undefined {
  if (!size || !date) return undefined;
  return `${String(size).split('.')[0]}% (истекла ${dayText(date)})`;
}

export const formatTaxOrLegal = <T>(first: T, second: T): T | undefined =>
  [first, second].find((value) => value && String(value) !== '0');
