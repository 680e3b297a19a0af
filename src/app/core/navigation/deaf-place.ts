import { opened$ } from '@app/platform/browser';
import { marked } from './marks';

/**
 * How long the place of the last tap is deaf once something new has come there, and after each further tap. After both
 * together taps count again: by then the customer sees what he taps.
 */
const deafMs = 500;
const deafPerTapMs = 850;

/** Two taps within this time are a double tap, which means one. */
const doubleTapMs = 400;

/** A finger doesn't hit the same point twice. */
const samePlacePx = 30;
/** It may land farther off and still press what has come there: a wide button, or one that the browser moves it to. */
const sameControlPx = 60;

const tappable = 'a, button, input, label, select, textarea, [role=button], .ion-activatable';
const pagesAndWindows = 'ion-router-outlet > *, ion-app > *';

/** What lies over a page that can't be tapped yet. */
const covers = '.tap-cover, ion-router-outlet';

interface Tap {
  readonly x: number;
  readonly y: number;
  /** When the finger came down. A busy phone hears of it later. */
  readonly at: number;
  /** What the finger came down on: a control, or else the page or window. */
  readonly on: Element;
}

/** The last tap that counted. Before the first one, it lies beside the screen. */
let tap: Tap = { x: -1000, y: -1000, at: 0, on: document.body };
/** Its place is deaf until then, and however often it is tapped meanwhile, no longer than that. */
let deafUntil = 0;
let deafAtMost = 0;

/** What a finger, not a mouse, has come down on, and whether that counts for nothing. Its click is still to come. */
let touched: Element | null = null;
let isUnheard = false;

/**
 * A page, a step or a window has come into view. A tap that was meant for what stood there before must not hit it: the
 * place of the last tap is deaf for a moment.
 */
export function somethingCame(forMs = deafMs): void {
  const until = performance.now() + forMs;
  deafUntil = Math.max(deafUntil, until);
  deafAtMost = Math.max(deafAtMost, until + deafPerTapMs);
}

/** Whether a tap hits the place of the last one. */
function isThere({ x, y, on }: Tap): boolean {
  const there = document.elementFromPoint(tap.x, tap.y)?.closest(tappable);
  const isOnAnother = on.matches(tappable) && on !== there;
  return Math.hypot(tap.x - x, tap.y - y) <= (isOnAnother ? samePlacePx : sameControlPx);
}

/** Keys, who goes on from step to step, and who goes back several pages are heard on the deaf place, too. */
function isHeardThere({ at, on }: Tap): boolean {
  if (on.closest(marked('keys')) || tap.on.closest(marked('quick-taps'))?.contains(on)) return true;
  const goesBackAgain = tap.on.closest(marked('arrow')) && on.closest(marked('arrow')) && at >= tap.at + doubleTapMs;
  return !!goesBackAgain && !on.closest(marked('arrow-answers'));
}

/** Decided when the finger comes down: the keys of a PIN act before it is lifted. */
function noteTouch({ target, pointerType, clientX: x, clientY: y, timeStamp: at }: PointerEvent): void {
  const element = target as Element;
  const on = element.closest(tappable) ?? element.closest(pagesAndWindows) ?? document.body;
  const next = { x, y, at, on };
  // Where a control goes at its own tap, like a file that was removed, the next one may move into its place.
  const doubleTapMsLeft = tap.at + doubleTapMs - next.at;
  if (!tap.on.isConnected && doubleTapMsLeft > 0) somethingCame(doubleTapMsLeft);
  touched = pointerType === 'mouse' ? null : on;
  isUnheard = element.matches(covers) || (performance.now() < deafUntil && isThere(next) && !isHeardThere(next));
  if (isUnheard) return;
  tap = next;
  deafUntil = 0;
  deafAtMost = 0;
}

/**
 * A finger's click goes to what lies under it when it is lifted, or to a control close by. That may have come since. Of a
 * mouse only the second click of a double click is ignored.
 */
function isStray({ target, detail }: MouseEvent): boolean {
  const isElsewhere = !!touched && !touched.contains(target as Node);
  return isElsewhere || (isUnheard && (!!touched || detail > 1));
}

/** Clicks made by a label, by Enter or by a screen reader follow no touch of their own. */
function ignoreStrayClick(event: MouseEvent): void {
  if (!event.isTrusted || !event.detail) return;
  const isIgnored = isStray(event);
  touched = null;
  isUnheard = false;
  if (!isIgnored) return;
  deafUntil = Math.max(deafUntil, Math.min(performance.now() + deafPerTapMs, deafAtMost));
  event.preventDefault();
  event.stopImmediatePropagation();
}

/** Watches the customer's taps, and the pages and windows that come into view. */
export function watchTaps(): void {
  document.addEventListener('pointerdown', noteTouch, { capture: true });
  document.addEventListener('click', ignoreStrayClick, { capture: true });
  // Nor does a field take the focus, which would bring up the keyboard.
  document.addEventListener('mousedown', (event) => isStray(event) && event.preventDefault(), { capture: true });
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
