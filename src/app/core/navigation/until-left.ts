import { DestroyRef, ElementRef, inject } from '@angular/core';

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

  const inView = async (): Promise<void> => {
    const page = host.closest('ion-router-outlet > .ion-page');
    if (page?.classList.contains('ion-page-hidden')) {
      await new Promise<void>((resolve) => page.addEventListener('ionViewWillEnter', () => resolve(), { once: true }));
    }
    if (gone) await new Promise<never>(() => undefined);
  };

  return async (work) => {
    try {
      return await work;
    } finally {
      await inView();
    }
  };
}
