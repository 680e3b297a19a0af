/*
 * Offers the shared date functions as static members. The two methods differ from the shared ones
 * in that an empty result becomes undefined.
 */
import * as dates from '@app/core/utils/dates';

export class DatesUtils {
  static readonly formatDateStringDDMMMMYYYY = dates.formatDateStringDDMMMMYYYY;
  static readonly formatDateStringDMYHM = dates.formatDateStringDMYHM;
  static readonly revertFormatDateDMY = dates.revertFormatDateDMY;

  static formatDateString(date: string): string | undefined {
    return dates.formatDateString(date) || undefined;
  }

  static formatDateStringBySeparator(date: string, separator: string): string | undefined {
    return dates.dateWithHyphens(date, separator) || undefined;
  }
}
