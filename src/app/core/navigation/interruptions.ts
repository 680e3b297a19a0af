import { afterNextRender, DestroyRef, ElementRef, Injectable, Injector, inject } from '@angular/core';
import { AuthService } from '../auth/auth.service';
import { isCovered } from './covered';
import { NavigationService, isSignIn } from './navigation.service';
import { alertIsOpen, overlayOpens } from './overlays';

/** The customer must be found free several times in a row: one alert, or the result, may follow another. */
const freeCheckIntervalMs = 100;
const freeChecks = 3;

/** The back key can't close a new result, nor keep it from opening: it may have been pressed before that came. */
const unreadResultMs = 1000;

/** What the customer still has to see, or is looking at. */
@Injectable({ providedIn: 'root' })
export class Outcomes extends Set<() => boolean> {
  #latest = -Infinity;

  /** An order has succeeded, and its result opens next; or the result is there. */
  come(): void {
    this.#latest = performance.now();
  }

  /** A result has only just come, or is about to, and the customer can't have read it. */
  isUnread(): boolean {
    return performance.now() - this.#latest < unreadResultMs;
  }

  /** Until the work has ended, nothing from outside covers the words about an order, whatever page they stand on. */
  async during<T>(work: Promise<T>): Promise<T> {
    const isDue = (): boolean => true;
    this.add(isDue);
    return work.finally(() => this.delete(isDue));
  }
}

/**
 * The component tells the customer about his order, or will do so while `isDue` says it: until he has left its page,
 * or the function that this delivers is called, nothing from outside covers that. Called where the component is created.
 */
export function mustBeSeen(isDue?: () => boolean): () => void {
  const host = inject<ElementRef<Element>>(ElementRef, { optional: true })?.nativeElement;
  const outcomes = inject(Outcomes);
  if (!isDue) outcomes.come();
  const isInView = (): boolean => (isDue?.() ?? true) && !(host && isCovered(host));
  outcomes.add(isInView);
  const end = (): void => void outcomes.delete(isInView);
  inject(DestroyRef).onDestroy(end);
  return end;
}

/** Decides when something that the customer hasn't asked for on his page, a link or a push, may take its place. */
@Injectable({ providedIn: 'root' })
export class Interruptions {
  readonly #auth = inject(AuthService);
  readonly #injector = inject(Injector);
  readonly #navigation = inject(NavigationService);
  readonly #outcomes = inject(Outcomes);

  /**
   * Not before the customer has signed in, not past the inactivity lock, and not while he orders something, is asked or
   * told anything, or looks at what became of his order. Open windows don't count: they close with their page.
   */
  canNavByDeeplink(): boolean {
    const navigation = this.#navigation;
    const isSignedIn = this.#auth.checkUserLogon() && !isSignIn(navigation.current());
    const isBusy = navigation.locked() || navigation.staying() || navigation.isChanging();
    const isTold = alertIsOpen() || overlayOpens() || [...this.#outcomes].some((isInView) => isInView());
    return isSignedIn && !isBusy && !isTold;
  }

  /** The same, with all that has happened by now drawn: the result of a quick order may only be on its way. */
  async isFree(): Promise<boolean> {
    await new Promise<void>((resolve) => afterNextRender(() => resolve(), { injector: this.#injector }));
    return this.canNavByDeeplink();
  }

  /**
   * True as soon as something may come in; false when the customer has been signed out, or locked out, before that.
   * `prepare` does what must be done first and takes time, such as closing what lies open. He may tap "Оплатить"
   * meanwhile, and is then waited for anew.
   */
  async whenFree(prepare?: () => Promise<unknown>): Promise<boolean> {
    for (let free = 0; free < freeChecks; free = (await this.isFree()) ? free + 1 : 0) {
      if (!this.#auth.checkUserLogon()) return false;
      await new Promise((resolve) => setTimeout(resolve, freeCheckIntervalMs));
    }
    await prepare?.();
    return (await this.isFree()) || this.whenFree(prepare);
  }
}
