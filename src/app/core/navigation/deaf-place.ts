import { opened$ } from '@app/platform/browser';
import { marked } from './marks';

/**
 * How long the place of the last tap is deaf once something new has come there, and after each further tap. After both
 * together taps count again: by then the customer sees what he taps.
 */
const deafMs = 500;
const deafPerTapMs = 700;

/** Two taps within this time are a double tap, which means one. */
const doubleTapMs = 400;

/** A finger doesn't hit the same point twice, a mouse nearly does. */
const samePlacePx = 30;
const samePlaceOfMousePx = 4;

/** So far from the deaf place, a wide row or a large card that lies on it hears, too. */
const otherPlacePx = 60;

const tappable = 'a, button, input, label, select, textarea, [role=button]';
const pagesAndWindows = 'ion-router-outlet > *, ion-app > *';

interface Place {
  readonly x: number;
  readonly y: number;
}

interface Tap extends Place {
  /** The buttons among which the customer may go on tapping, if it was there. */
  readonly among: Element | null;
}

interface Deaf {
  readonly tap: Tap;
  readonly controls: Set<HTMLElement>;
  until: number;
  latest: number;
}

const placeOf = ({ clientX, clientY }: PointerEvent): Place => ({ x: clientX, y: clientY });

const isNear = (one: Place, { x, y }: Place, px = samePlacePx): boolean => Math.hypot(one.x - x, one.y - y) <= px;

let lastTap: Tap | undefined;
let deaf: Deaf | undefined;

/** The page in view, if the customer has come back to it and tapped nothing since. Its arrow hears from then on. */
let returned: { readonly page: Element; readonly from: number } | undefined;

/**
 * A page, a step or a window has come into view. A tap that was meant for what stood there before must not hit it: the
 * place of the last tap is deaf for a moment.
 */
export function somethingCame(forMs = deafMs): void {
  if (!lastTap) return;
  const until = performance.now() + forMs;
  const latest = until + deafPerTapMs;
  if (deaf && isNear(deaf.tap, lastTap)) {
    deaf.until = Math.max(deaf.until, until);
    deaf.latest = Math.max(deaf.latest, latest);
    return;
  }
  hearAgain();
  deaf = { tap: lastTap, controls: new Set(), until, latest };
  silence();
}

/**
 * Until the returned function is called, nothing in the element can be pressed: a `div` lies over it, and Enter and
 * screen readers, which don't touch the screen, are ignored. The element must be positioned.
 */
export function blockTaps(element: Element | null): () => void {
  const cover = document.createElement('div');
  cover.className = 'tap-cover';
  // Over Ionic's windows and its loader, below its toasts.
  cover.style.cssText = 'position: absolute; inset: 0; z-index: 50000';
  element?.append(cover);
  markApp();
  return () => {
    cover.remove();
    markApp();
  };
}

const covers = (): Element[] => [...document.querySelectorAll('.tap-cover')];

/** Tells the journeys when a tap would do nothing. */
const markApp = (): void => {
  document.querySelector('ion-app')?.classList.toggle('taps-blocked', covers().length > 0);
};

/** The app's own clicks, on a link, pass. */
function ignorePresses(event: Event): void {
  const presses = event.type === 'click' || (event as KeyboardEvent).key === 'Enter';
  if (!presses || !event.isTrusted) return;
  if (!covers().some(({ parentElement }) => parentElement?.contains(event.target as Node))) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}

/** What the finger came down on: a control, or else the page or window. Its click is still to come. */
let touched: Element | null = null;
let touchedAt = 0;
/** Set if the tap whose click is still to come began on the deaf place. */
let unheard: Deaf | undefined;
/** When the last tap began that counted. */
let heardAt = 0;

function noteTouch(event: PointerEvent): void {
  const element = event.target as Element;
  const isFinger = event.pointerType !== 'mouse';
  touched = isFinger ? (element.closest(tappable) ?? element.closest(pagesAndWindows)) : null;
  touchedAt = performance.now();
  const reach = isFinger ? samePlacePx : samePlaceOfMousePx;
  unheard = deaf && touchedAt < deaf.until && isNear(deaf.tap, placeOf(event), reach) ? deaf : undefined;
  // In time for the click, which goes to what can be pressed when the finger is lifted.
  if (deaf && !isNear(deaf.tap, placeOf(event), otherPlacePx)) hearAgain();
  // Noted already now, for the keys of a PIN act before the finger is lifted.
  lastTap = { ...placeOf(event), among: element.closest(marked('quick-taps')) };
}

/** Whether the control can be pressed on the deaf place, too. */
function hears(control: Element, { tap }: Deaf, at: number): boolean {
  if (control.closest(marked('keys')) || tap.among?.contains(control)) return true;
  const isArrow = control.closest(marked('arrow')) && !control.closest(marked('arrow-answers'));
  return !!isArrow && !!returned && at >= returned.from && returned.page.contains(control);
}

const hitsNothing = ({ target }: MouseEvent): boolean => !!unheard && !hears(target as Element, unheard, touchedAt);

/**
 * A finger's click goes to what lies under it when it is lifted. That may have come since, for the keys of a PIN act as
 * soon as they are touched. And the browser moves it to a control close by, so that one from the deaf place may hit any
 * control around. Clicks made by a label, by Enter or by a screen reader follow no touch of their own.
 */
function ignoreStrayClick(event: MouseEvent): void {
  if (!event.isTrusted || !event.detail) return;
  const isElsewhere = touched && !touched.contains(event.target as Node);
  const isIgnored = isElsewhere || hitsNothing(event);
  touched = null;
  unheard = undefined;
  if (isIgnored) {
    event.preventDefault();
    event.stopImmediatePropagation();
  } else {
    heardAt = touchedAt;
    watchTapped((event.target as Element).closest(tappable));
    returned = undefined;
  }
}

/** Where a control goes at its own tap, like a file that was removed, the next one may move into its place. */
function watchTapped(control: Element | null): void {
  const around = control?.closest(pagesAndWindows);
  const at = heardAt;
  const look = (): void => {
    if (!around?.isConnected || heardAt !== at || performance.now() > at + doubleTapMs) return;
    if (control?.isConnected) requestAnimationFrame(look);
    // No longer than that: he may want to remove the next one, too.
    else somethingCame(at + doubleTapMs - performance.now());
  };
  look();
}

const seen = new WeakSet<Element>();

/** Who goes back several pages taps the arrow again as soon as he sees the page. */
function noteEntry({ target }: Event): void {
  const page = target as Element;
  returned = seen.has(page) ? { page, from: Math.max(performance.now(), heardAt + doubleTapMs) } : undefined;
  seen.add(page);
}

/** Watches the customer's taps, and the pages and windows that come into view. */
export function watchTaps(): void {
  for (const event of ['click', 'keydown']) document.addEventListener(event, ignorePresses, { capture: true });
  document.addEventListener('pointerdown', noteTouch, { capture: true });
  document.addEventListener('click', ignoreStrayClick, { capture: true });
  // Nor does a field take the focus, which would bring up the keyboard.
  document.addEventListener('mousedown', (event) => hitsNothing(event) && event.preventDefault(), { capture: true });
  document.addEventListener(
    'pointerup',
    (event) => {
      if (!deaf || !isNear(deaf.tap, placeOf(event))) return;
      deaf.until = Math.max(deaf.until, Math.min(performance.now() + deafPerTapMs, deaf.latest));
    },
    { capture: true },
  );
  document.addEventListener('ionViewDidEnter', noteEntry, { capture: true });
  // A window that goes uncovers what lies below it, and taps get there at once.
  const windows = ['Alert', 'Modal', 'ActionSheet', 'Popover'].flatMap((kind) => [
    `ion${kind}WillPresent`,
    `ion${kind}DidPresent`,
    `ion${kind}WillDismiss`,
  ]);
  for (const event of ['ionViewWillEnter', 'ionViewDidEnter', ...windows])
    document.addEventListener(event, () => somethingCame(), { capture: true });
  // After a tap on a link it takes a moment until the browser covers the app. A second tap would open the link again.
  opened$.subscribe(() => somethingCame());
}

/**
 * The control under the deaf place doesn't even look pressed. Looks anew in each frame, since a page may still be moving,
 * or loading what it shows.
 */
function silence(): void {
  if (!deaf) return;
  const now = performance.now();
  if (now >= deaf.until) return hearAgain();
  const { tap, controls } = deaf;
  const control = document.elementFromPoint(tap.x, tap.y)?.closest<HTMLElement>(tappable);
  if (control) controls.add(control);
  for (const one of controls) one.style.pointerEvents = hears(one, deaf, now) ? '' : 'none';
  requestAnimationFrame(silence);
}

function hearAgain(): void {
  for (const control of deaf?.controls ?? []) control.style.pointerEvents = '';
  deaf = undefined;
}
