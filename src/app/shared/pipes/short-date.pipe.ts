import { Pipe, type PipeTransform } from '@angular/core';
import { formatShortDate } from './formats';

/** For the bank's dates. Angular's `date` pipe throws on one that it can't read, and the rest of the page is lost. */
@Pipe({ name: 'shortDate' })
export class ShortDatePipe implements PipeTransform {
  readonly transform = formatShortDate;
}
