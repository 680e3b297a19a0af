import { DestroyRef, effect, ElementRef, inject, untracked } from '@angular/core';
import { comesIntoView } from '@app/core/navigation/covered';
import { mustBeSeen } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { UnansweredOrders } from './unanswered-orders';

/**
 * The component tells what became of the order `id`, which is undefined while that is unread or in doubt. Once he has it
 * in front of him, the customer is asked about that order no more. Called where the component is created.
 */
export function tellsOutcome(id: () => string | undefined): void {
  const seen = outcomeSeen();
  mustBeSeen();
  effect(() => {
    const told = id();
    if (told) untracked(() => void seen(told));
  });
}

/**
 * For a screen that tells the outcome and opens another one at once: `readonly #seen = outcomeSeen();` and then
 * `void this.#seen(id)`.
 */
export function outcomeSeen(): (id: string) => Promise<void> {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const navigation = inject(NavigationService);
  const unanswered = inject(UnansweredOrders);
  let isGone = false;
  inject(DestroyRef).onDestroy(() => (isGone = true));
  return async (id) => {
    if ((await comesIntoView(navigation, host)) && !isGone) await unanswered.strikeOut(id);
  };
}
