import { DestroyRef, effect, EnvironmentInjector, inject } from '@angular/core';

/**
 * An effect that runs until its component is destroyed, also while another page covers it. Ionic takes a covered page
 * out of change detection, and a plain effect would wait there for the customer's return.
 */
export function steadyEffect(work: () => void): void {
  const running = effect(work, { injector: inject(EnvironmentInjector) });
  inject(DestroyRef).onDestroy(() => running.destroy());
}
