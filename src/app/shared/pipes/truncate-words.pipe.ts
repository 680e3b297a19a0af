import { Pipe, type PipeTransform } from '@angular/core';

/** Cuts a long text between two words, or within its first when that alone is too long. */
@Pipe({ name: 'truncateWords' })
export class TruncateWordsPipe implements PipeTransform {
  transform<T>(text: T, limit = 25): T | string {
    if (typeof text !== 'string' || text.length <= limit) return text;
    // The character after the longest beginning must be a blank, or a word would be torn.
    const end = text.lastIndexOf(' ', limit - 1);
    return end > 0 ? `${text.slice(0, end)} ...` : `${text.slice(0, limit)}...`;
  }
}
