import { inject, Injectable, resource, type ResourceRef } from '@angular/core';
import { CustomerCache } from './customer-cache';

@Injectable({ providedIn: 'root' })
class Shown {
  readonly answers = new CustomerCache<unknown>();
}

/**
 * A `resource()` that begins with what the customer was shown last under that name, while it is loaded anew. When that
 * fails, it stays, or what has come since.
 */
export function lastShown<T>(name: string, load: () => Promise<T>): ResourceRef<T | undefined> {
  const answers = inject(Shown).answers as CustomerCache<T>;
  return resource({
    defaultValue: answers.peek(name),
    loader: () =>
      answers.get(name, load, true).catch((error: unknown) => {
        const known = answers.peek(name);
        if (known === undefined) throw error;
        return known;
      }),
  });
}
