import * as dates from '../dates';

export class DatesUtils {
  static readonly formatDateStringDDMMMMYYYY = dates.formatDateStringDDMMMMYYYY;
  static readonly formatDateString = dates.formatDateString;
  static readonly formatDateStringBySeparator = dates.dateWithHyphens;
  static readonly formatDateStringDMYHM = dates.formatDateStringDMYHM;
  static readonly revertFormatDateDMY = dates.revertFormatDateDMY;
}
