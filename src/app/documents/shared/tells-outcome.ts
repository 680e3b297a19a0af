import { DestroyRef, ElementRef, inject, untracked } from '@angular/core';
import { comesIntoView } from '@app/core/navigation/covered';
import { mustBeSeen, Outcomes } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { alertIsOpen } from '@app/core/navigation/overlays';
import type { PlainAddress } from '@app/core/navigation/page-states';
import { steadyEffect } from '@app/core/navigation/steady-effect';
import { okCyrillic } from '@app/core/utils/button-texts';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { UnansweredOrders } from './unanswered-orders';

/** Should the phone end the app sooner, the customer may not have read the result. */
const readingMs = 1000;

/**
 * The component tells what became of the order `id`, which is undefined while that is unread or in doubt. Once he has it
 * in front of him, the customer is asked about that order no more. Where the component may also tell him that nothing is
 * known, `isTold` says when it has told either. Called where the component is created.
 */
export function tellsOutcome(id: () => string | undefined, isTold: () => boolean = () => !!id()): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const left = new AbortController();
  inject(DestroyRef).onDestroy(() => left.abort());
  const seen = reading(host, left.signal);
  const end = mustBeSeen();
  const tell = async (told?: string): Promise<void> => {
    const away = leavesApp(left.signal);
    if (!(await seen(told))) return;
    await away;
    // Who comes back by the link of a shop would take this outcome for that of what he has just bought there.
    end();
  };
  // The outcome may come while the customer is leaving: what he was about to read then doesn't stay in doubt.
  steadyEffect(() => {
    const told = id();
    if (isTold()) untracked(() => void tell(told));
  });
}

/** Resolves when the customer goes to another app, or puts the phone away. */
const leavesApp = (left: AbortSignal): Promise<void> =>
  new Promise((resolve) =>
    document.addEventListener('visibilitychange', () => document.hidden && resolve(), { signal: left }),
  );

/**
 * For a form that leaves by itself once its order is taken: `readonly #seen = outcomeSeen();` and then, with the outcome in
 * view, `void this.#seen(id)`. Nothing from outside covers that until the customer has read it.
 */
export function outcomeSeen(): (id: string) => Promise<unknown> {
  const outcomes = inject(Outcomes);
  const seen = reading();
  return (id) => outcomes.during(seen(id));
}

/** Delivers whether the customer has read the outcome; `host` is what tells it, unless the form has left already. */
function reading(host?: Element, left?: AbortSignal): (id?: string) => Promise<boolean> {
  const navigation = inject(NavigationService);
  const unanswered = inject(UnansweredOrders);
  return async (id) => {
    do {
      if (!(await comesIntoView(navigation, host)) || left?.aborted) return false;
    } while (!(await hasTimeToRead(left)));
    if (!(await comesIntoView(navigation))) return false;
    if (id) void unanswered.strikeOut(id);
    return true;
  };
}

/**
 * False when the app goes out of view too soon, or an alert lies over the outcome. Only the customer himself covers it by
 * another page, or leaves it: then he has read it. If the lock closes the page, he may not have.
 */
const hasTimeToRead = (left?: AbortSignal): Promise<boolean> =>
  new Promise((resolve) => {
    setTimeout(() => resolve(!alertIsOpen()), readingMs);
    left?.addEventListener('abort', () => resolve(true));
    document.addEventListener('visibilitychange', () => resolve(false), { once: true, signal: left });
  });

/**
 * For a form whose next page doesn't open, perhaps for lack of a network: it says itself that the order is sent, and
 * goes on to `next`, unless the customer has left it.
 */
export function tellsSent(): (id: string, next: PlainAddress) => Promise<void> {
  const alerts = inject(AlertsService);
  const navigation = inject(NavigationService);
  const inView = navigation.watchView();
  const unanswered = inject(UnansweredOrders);
  return async (id, next) => {
    await alerts.showAlert({ header: 'Успешно!', message: 'Документ отправлен!', buttons: [okCyrillic] });
    if (!(await alerts.closed())) return;
    void unanswered.strikeOut(id);
    if (inView()) await navigation.root(next, undefined, { returns: true });
  };
}

/** The same for a form whose outcome has a page of its own, which is `opening`. */
export function opensOutcome(): (opening: Promise<boolean>, id: string, next: PlainAddress) => Promise<void> {
  const navigation = inject(NavigationService);
  const tellSent = tellsSent();
  return async (opening, id, next) => {
    if (await opening.catch(() => false)) return;
    // The browser's back button ends the opening, too, also where the form refuses the step.
    await navigation.settled();
    if (await comesIntoView(navigation)) await tellSent(id, next);
  };
}
