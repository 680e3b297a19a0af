import { Location } from '@angular/common';
import { Injectable, inject, signal } from '@angular/core';
import {
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  NavigationSkipped,
  Router,
  type Navigation,
  type Event,
  type UrlTree,
} from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import type { AnimationBuilder } from '@ionic/core/components';
import { Subject, filter, firstValueFrom } from 'rxjs';
import { visiblePages } from './covered';
import { blockTaps } from './block-taps';
import { closeAllOverlays, overlayIsOpen } from './overlays';
import type { PageAddress, PageState, Passed, PlainAddress } from './page-states';

type Direction = 'forward' | 'root';

/** Travels with one navigation, in memory only: a state may hold passwords, codes and functions. */
interface Passage {
  readonly direction: Direction;
  readonly state: unknown;
  /** The customer wants to leave the page, and the page may refuse. */
  readonly byCustomer?: boolean;
  /** By this way the customer leaves the page in view. */
  readonly returns?: boolean;
}

interface StackEntry {
  readonly url: string;
  /** How far the entry lies in the browser's history, to step back by the right distance. */
  readonly depth: number;
}

export interface RootOptions {
  readonly animated?: boolean;
  /** "back": the page comes in as if the customer returned to it. */
  readonly animationDirection?: 'forward' | 'back';
  /** In place of Ionic's own movement. */
  readonly animation?: AnimationBuilder;
  /** By this way the customer leaves the page in view, so it is open without a network, too. "back" implies it. */
  readonly returns?: boolean;
  /** Leave the page alone when it is the one in view. */
  readonly keep?: boolean;
  /** Passes while the app is being locked; for the lock and the forced ways to sign-in alone. */
  readonly force?: boolean;
}

/** The one door through which the app changes pages. */
@Injectable({ providedIn: 'root' })
export class NavigationService {
  readonly #router = inject(Router);
  readonly #nav = inject(NavController);
  readonly #location = inject(Location);

  #stack: StackEntry[] = [];
  #visits = 0;
  #holds = 0;
  #stays = 0;
  #ended = false;
  #lockIsDue: () => boolean = () => false;
  #lockHasFallen: () => boolean = () => false;
  /** Who has asked for the step through the browser's history that is on its way. */
  #stepBack: 'customer' | 'app' | 'browser' | null = null;
  #hasReturned = false;
  /** Done when the latest page has come in. */
  #entered: Promise<unknown> = Promise.resolve();

  /** Address of the page in view, without its parameters: "payment/rur". */
  readonly current = signal('');
  /** Fires on the browser's back button. A page with its own way back passes that function to the callback at once. */
  readonly browserBack$ = new Subject<(way: () => unknown) => void>();

  constructor() {
    this.#location.subscribe(() => (this.#stepBack ??= 'browser'));
    this.#router.events.subscribe((event) => {
      if (event instanceof NavigationEnd) this.#arrived(event.urlAfterRedirects);
      // A navigation superseded by the next one doesn't end the step back.
      if (isSettled(event) && !isOvertaken(event)) this.#stepBack = null;
    });
  }

  /**
   * The state the page was opened with. Ask while the page is being created:
   * afterwards it belongs to the next navigation.
   */
  state<Address extends PageAddress>(): PageState<Address> | undefined {
    return this.#passage()?.state as PageState<Address> | undefined;
  }

  /**
   * Tells at any time whether the page is the one in view. Like `state`, called while the page is being created:
   * `readonly #inView = inject(NavigationService).watchView();`
   */
  watchView(): () => boolean {
    const { url } = this.#router;
    return () => this.#stack.at(-1)?.url === url;
  }

  /** Puts a page on top of the stack. Without a state the page in view is not opened a second time. */
  async forward<Address extends PageAddress>(
    path: Address,
    ...[state, { animationDirection } = {}]: Passed<Address, [options?: Pick<RootOptions, 'animationDirection'>]>
  ): Promise<boolean> {
    if (this.#barred(path)) return false;
    if (state === undefined && this.current() === plain(path)) return true;
    return this.#untouched(() =>
      this.#nav.navigateForward(this.#address(path, state, this.#stack.slice(0, -1)), {
        info: passage('forward', state),
        animationDirection,
        // The depth tells the browser's back button from its forward button.
        state: { depth: this.#depth() + 1 },
      }),
    );
  }

  /** Makes a page the only one. On the way to sign-in nothing stays open over it. */
  async root<Address extends PageAddress>(
    path: Address,
    ...[state, options = {}]: Passed<Address, [options?: RootOptions]>
  ): Promise<boolean> {
    if (this.#barred(path) && !options.force) return false;
    if (this.current() === plain(path) && (options.keep || (state === undefined && !this.canGoBack()))) return true;
    if (isSignIn(path)) await closeAllOverlays();
    if (this.#ended) return false;
    const { animated, animationDirection, animation, returns = animationDirection === 'back' } = options;
    return this.#nav.navigateRoot(this.#address(path, state, this.#stack.slice(-1)), {
      info: { ...passage('root', state), returns },
      replaceUrl: true,
      animated,
      animationDirection,
      animation,
    });
  }

  /** Opens the last page of this run of the app: nothing leads away from it, no link, no push, not even the lock. */
  async endAt<Address extends PageAddress>(path: Address, ...[state]: Passed<Address>): Promise<void> {
    if (this.#ended) return;
    this.#ended = true;
    await closeAllOverlays();
    await this.#nav.navigateRoot(this.#address(path, state, []), { info: passage('root', state), replaceUrl: true });
  }

  /** For a guard that leads elsewhere. */
  redirect(address: string): UrlTree {
    return this.#router.parseUrl(address);
  }

  /**
   * One page back. By the customer's wish (button, key, swipe) only where the page lets go;
   * the app's own step always passes. False when there is nothing to go back to.
   */
  back(by: 'customer' | 'app' = 'app'): Promise<boolean> {
    return this.#returnTo(this.#stack.length - 2, by);
  }

  /** The header's arrow: one page back, or from the only page to home (to the login page after the lock). */
  leave(): Promise<boolean> {
    if (this.canGoBack() || this.locked() || this.staying()) return this.back('customer');
    const start = this.#lockHasFallen() ? '/login' : '/home';
    return this.#nav.navigateRoot(start, {
      info: { ...passage('root', undefined), byCustomer: true },
      replaceUrl: true,
      animated: true,
      animationDirection: 'back',
    });
  }

  /**
   * Back to the latest page of that address in the stack. When there is none: false, or the page opens anew, with `root`
   * as the only one below it.
   */
  async backTo(path: PlainAddress, root?: PlainAddress): Promise<boolean> {
    const below = this.#stack.slice(0, -1);
    const index = below.findLastIndex(({ url }) => plain(url) === plain(path));
    return index >= 0 || !root ? this.#returnTo(index, 'app') : this.#reopen(path, root);
  }

  canGoBack(): boolean {
    return this.#stack.length > 1;
  }

  /** Until the returned function is called, only forced navigation passes. */
  hold(): () => void {
    this.#holds += 1;
    return once(() => (this.#holds -= 1));
  }

  /** Until the returned function is called, the customer cannot step back: his order is on its way. */
  stay(): () => void {
    this.#stays += 1;
    return once(() => (this.#stays -= 1));
  }

  staying(): boolean {
    return this.#stays > 0;
  }

  /** A page is on its way. */
  isChanging(): boolean {
    return !!this.#router.currentNavigation();
  }

  /** Resolves when no page is on its way any more. */
  async settled(): Promise<void> {
    while (this.isChanging()) await firstValueFrom(this.#router.events.pipe(filter(isSettled)));
  }

  /** A page is on its way, or still moves over the one before. */
  isMoving(): boolean {
    return this.isChanging() || twoPagesShow();
  }

  /** The page on its way lies below the one in view, and is still there. */
  isReturning(): boolean {
    return this.#router.currentNavigation()?.trigger === 'popstate';
  }

  /** The same, or the page in view is left by its own way, which may lead where the customer has not been yet. */
  isLeaving(): boolean {
    return this.isReturning() || !!this.#passage()?.returns;
  }

  /** The page in view was there before, and has come back by a step back. */
  hasReturned(): boolean {
    return this.#hasReturned;
  }

  /** The inactivity lock registers its two checks here: whether it is due, and whether it has locked the app. */
  watchLock(isDue: () => boolean, hasFallen: () => boolean): void {
    this.#lockIsDue = isDue;
    this.#lockHasFallen = hasFallen;
  }

  locked(): boolean {
    return this.#ended || this.#holds > 0 || this.#lockIsDue() || this.#isFalling();
  }

  /** Whether the page in view may be left; `letsGo` is its own leave flag. */
  mayLeave(letsGo: boolean): boolean | Promise<boolean> {
    const navigation = this.#router.currentNavigation();
    const isStep = navigation?.trigger === 'popstate';
    const may = isStep ? this.#mayStep(letsGo, navigation) : letsGo || !this.#passage()?.byCustomer;
    // Each change waits for the one before: after quick changes Ionic would leave the wrong page in front.
    return may && this.#entered.then(() => !isStep || this.#stepBack === 'app' || !this.locked());
  }

  #mayStep(letsGo: boolean, navigation: Navigation): boolean {
    if (this.#stepBack === 'app') return true;
    // The browser's own buttons reach only what still lies under the page.
    const known = this.#stack.some((entry) => entry.url === this.#router.serializeUrl(navigation.extractedUrl));
    const byBrowser = this.#stepBack !== 'customer';
    const covered = byBrowser && overlayIsOpen();
    const free = !covered && !this.staying() && !this.locked();
    const isBack = Number(navigation.extras.state?.['depth'] ?? 0) < this.#depth();
    if (free && byBrowser && isBack && this.#goesItsOwnWay()) return false;
    return letsGo && known && free;
  }

  /**
   * Whether the page has its own way back. If so, it is called once the router has restored the address, which ends
   * with a `NavigationSkipped`.
   */
  #goesItsOwnWay(): boolean {
    let own: (() => unknown) | undefined;
    this.browserBack$.next((way) => (own = way));
    if (own)
      void firstValueFrom(this.#router.events.pipe(filter((event) => event instanceof NavigationSkipped))).then(own);
    return !!own;
  }

  /** The PIN or login page has opened, but the customer's screens are still leaving: they must show nothing more. */
  #isFalling(): boolean {
    return isSignIn(this.current()) && this.#lockHasFallen() && twoPagesShow();
  }

  /** Whether the lock forbids the path: a late navigation of a screen that is gone must not lead past the sign-in. */
  #barred(path: string): boolean {
    const current = this.current();
    const past = (current === 'pin' && !isSignIn(path)) || (current === 'login' && plain(path) === 'home');
    return this.locked() || (past && this.#lockHasFallen());
  }

  async #returnTo(index: number, by: 'customer' | 'app'): Promise<boolean> {
    const target = this.#stack[index];
    const top = this.#stack.at(-1);
    // The browser answers a step later: a second tap must not take a second page away.
    if (!target || !top || this.#stepBack || this.locked()) return false;
    const settled = firstValueFrom(this.#router.events.pipe(filter(isSettled)));
    this.#stepBack = by;
    this.#nav.setDirection('back', true);
    this.#location.historyGo(target.depth - top.depth);
    return (await settled) instanceof NavigationEnd;
  }

  /** Only the address of `root` is put below the page: it is drawn when the customer steps back to it. */
  async #reopen(path: PlainAddress, root: PlainAddress): Promise<boolean> {
    if (this.#barred(path)) return false;
    const left = this.#stack;
    const depth = this.#depth();
    const { url } = this.#router;
    // The router finds its way in the browser's history by the state of its entries.
    const entry = this.#location.getState();
    this.#stack = [{ url: `/${root}`, depth }];
    this.#location.replaceState(`/${root}`, '', entry);
    let opened = false;
    try {
      return (opened = await this.#untouched(() =>
        this.#nav.navigateBack(this.#address(path, undefined, left), {
          info: { ...passage('forward', undefined), returns: true },
          state: { depth: depth + 1 },
        }),
      ));
    } finally {
      if (!opened) {
        this.#stack = left;
        this.#location.replaceState(url, '', entry);
      }
    }
  }

  #arrived(url: string): void {
    const direction = this.#passage()?.direction ?? (this.#stack.some((entry) => entry.url === url) ? 'back' : 'root');
    const depth = this.#depth();
    this.#hasReturned = direction === 'back';
    if (direction === 'forward') this.#stack.push({ url, depth: depth + 1 });
    else if (direction === 'root') this.#stack = [{ url, depth }];
    else this.#stack.length = this.#stack.findLastIndex((entry) => entry.url === url) + 1;
    this.current.set(plain(url));
    this.#entered = pageEnters();
  }

  /** Until the new page has come in, the old one takes no taps: a quick second one would open it twice. */
  async #untouched(step: () => Promise<boolean>): Promise<boolean> {
    const unblock = blockTaps(document.querySelector('ion-router-outlet'));
    let opened = false;
    try {
      return (opened = await step());
    } finally {
      void (opened ? this.#entered : Promise.resolve()).then(unblock);
    }
  }

  #depth(): number {
    return this.#stack.at(-1)?.depth ?? 0;
  }

  #passage(): Passage | undefined {
    return this.#router.currentNavigation()?.extras.info as Passage | undefined;
  }

  /**
   * Ionic reuses the page of an address, and the router does nothing when the address stays the same. So a number is
   * added when the page has a state, or when one of the `others` has that address.
   */
  #address(path: string, state: unknown, others: readonly StackEntry[]): string {
    const address = `/${path.replace(/^\//, '')}`;
    const unique = state === undefined && !others.some(({ url }) => url === address);
    return unique ? address : `${address};n=${++this.#visits}`;
  }
}

const isOvertaken = (event: Event): boolean =>
  event instanceof NavigationCancel && event.code === NavigationCancellationCode.SupersededByNewNavigation;

const isSettled = (event: Event): boolean =>
  event instanceof NavigationEnd ||
  event instanceof NavigationCancel ||
  event instanceof NavigationError ||
  event instanceof NavigationSkipped;

const twoPagesShow = (): boolean => document.querySelectorAll(visiblePages).length > 1;

const pageEnters = (): Promise<unknown> =>
  new Promise((resolve) => {
    document.addEventListener('ionViewDidEnter', resolve, { capture: true, once: true });
    setTimeout(resolve, 1000);
  });

function once(action: () => void): () => void {
  let done = false;
  return () => {
    if (!done) action();
    done = true;
  };
}

const passage = (direction: Direction, state: unknown): Passage => ({ direction, state });

const plain = (url: string): string => url.replace(/^\//, '').replace(/[;?#].*$/, '');

export const isSignIn = (path: string): boolean => ['login', 'pin'].includes(plain(path));
