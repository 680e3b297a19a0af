import { Pipe, type PipeTransform } from '@angular/core';

/** Cuts a long text anywhere. */
@Pipe({ name: 'utilTruncate' })
export class UtilTruncatePipe implements PipeTransform {
  transform<T extends string | null | undefined>(text: T, limit = 40): string | T {
    return text && text.length > limit ? `${text.slice(0, limit)}...` : text;
  }
}
