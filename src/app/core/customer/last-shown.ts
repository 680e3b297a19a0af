import { inject, Injectable, resource, type ResourceRef } from '@angular/core';
import { CustomerCache } from './customer-cache';

@Injectable({ providedIn: 'root' })
class Shown {
  readonly answers = new CustomerCache<unknown>();
}

/**
 * A `resource()` that begins with what the customer was shown last under that name, while it is loaded anew. When that
 * fails, it stays.
 */
export function lastShown<T>(name: string, load: () => Promise<T>): ResourceRef<T | undefined> {
  const answers = inject(Shown).answers as CustomerCache<T>;
  const shown = answers.peek(name);
  return resource({
    defaultValue: shown,
    loader: () =>
      answers.get(name, load, true).catch((error: unknown) => {
        if (shown === undefined) throw error;
        return shown;
      }),
  });
}
