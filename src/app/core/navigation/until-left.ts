import { DestroyRef, ElementRef, inject } from '@angular/core';
import { uncovered } from './covered';

/**
 * For whatever a screen does after an answer. Nothing goes on when the screen is gone; while another page covers it,
 * the answer waits for the customer's return. So no late answer navigates or raises an alert.
 *
 * Called where a component is created: `readonly #here = untilLeft();` and then `await this.#here(request)`.
 */
export function untilLeft(): <T>(work: Promise<T>) => Promise<T> {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const destroyRef = inject(DestroyRef);
  let gone = false;
  destroyRef.onDestroy(() => (gone = true));

  return async (work) => {
    try {
      return await work;
    } finally {
      await uncovered(host);
      if (gone) await new Promise<never>(() => undefined);
    }
  };
}
