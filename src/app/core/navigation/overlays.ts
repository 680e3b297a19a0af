import type { AlertController } from './overlay-controllers';

const overlays =
  'ion-modal, ion-alert, ion-action-sheet, ion-popover, ion-toast, ion-picker-legacy, app-toast-container';

/** The role of overlays that `closeAllOverlays` closes. An alert that must be answered comes back after it. */
export const closedByApp = 'closed-by-app';

/** Made, but not shown yet. */
const toCome = ':is(ion-alert, ion-modal).overlay-hidden';

/** An alert without a button tells why the app can't be used, which is still so on the next page. */
const mustStay = ({ localName, buttons }: Overlay): boolean => localName === 'ion-alert' && buttons?.length === 0;

interface Overlay extends HTMLElement {
  readonly backdropDismiss?: boolean;
  /** Those of an alert. */
  readonly buttons?: readonly unknown[];
  readonly inputs?: readonly unknown[];
  /** From when it begins to open until it begins to close. */
  readonly presented?: boolean;
  dismiss(data?: unknown, role?: string): Promise<boolean>;
  onDidDismiss(): Promise<unknown>;
}

/**
 * Closes every modal window, alert, sheet, popover and toast, whoever opened it, but none that must stay. The lock and
 * every forced way to sign-in call it, so that nothing of the customer stays in sight.
 */
export async function closeAllOverlays(): Promise<void> {
  // From the top: a window that closes may otherwise give the focus back to one that is about to go.
  const open = [...document.querySelectorAll<Overlay>(overlays)].filter((overlay) => !mustStay(overlay)).reverse();
  const close = (overlay: Overlay): Promise<boolean> => overlay.dismiss(undefined, closedByApp);
  // One that is only about to show can't be closed before it does.
  for (const overlay of open.filter((overlay) => overlay.matches(toCome)))
    overlay.addEventListener('didPresent', () => void close(overlay), { once: true });
  await Promise.allSettled(open.map(close));
}

const windows = ':is(ion-modal, ion-alert, ion-action-sheet, ion-popover)';
const open = `${windows}:not(.overlay-hidden)`;
const loader = 'ion-loading:not(.overlay-hidden)';

/** A window, alert or sheet waits for the customer. The loader and toasts don't count. */
export const overlayIsOpen = (): boolean => !!document.querySelector(open);

/** The window, alert or sheet in front. */
export const frontOverlay = (): Overlay | undefined => [...document.querySelectorAll<Overlay>(open)].at(-1);

/** The customer is told or asked something. */
export const alertIsOpen = (): boolean => !!document.querySelector('ion-alert:not(.overlay-hidden)');

/** An alert or a window is about to open. */
export const overlayOpens = (): boolean => !!document.querySelector(toCome);

/** The phone's back key closes no window whose work is under way: it would go on without the window. */
export function keepWhileWorking(next: () => void): void {
  // The loader's cover lies over everything, that of a page only over the pages.
  const works = document.querySelector('ion-app > .tap-cover');
  if (!works || !overlayIsOpen()) next();
}

/**
 * The phone's back key closes the window in front, and a prompt for a code as its "Отмена" does. Ionic takes a toast for
 * one, which would swallow the key for as long as it is shown: `next` hands the key on when nothing lies below it that
 * can be closed.
 */
export function closeBelowToast(next: () => void): void {
  const front = frontOverlay();
  if (front?.backdropDismiss || front?.inputs?.length) void front.dismiss(undefined, 'backdrop');
  else next();
}

/** Escape closes what the phone's back key would, one window at a time, but leads to no other page. */
export function closeByEscape(): void {
  document.addEventListener('keydown', (event) => {
    if (event.key !== 'Escape') return;
    // Ionic would also close a window whose work is under way, and none below a toast.
    event.stopImmediatePropagation();
    if (!event.repeat) keepWhileWorking(() => closeBelowToast(() => undefined));
  });
}

/** Resolves when no window and no loader is open any more, and the last one has given the focus back. */
export async function overlaysGone(): Promise<void> {
  for (;;) {
    await new Promise((resolve) => setTimeout(resolve));
    const overlay = document.querySelector<Overlay>(`${open}, ${loader}`);
    if (!overlay) return;
    await overlay.onDidDismiss();
  }
}

/** From below: those that are opening or open. */
const presented = (): Overlay[] => [...document.querySelectorAll<Overlay>(windows)].filter((one) => one.presented);

/** The window in front, if it lies over the element. What stands behind it in the document is in a window that closes. */
function coverOf(element: Element): Overlay | undefined {
  const front = presented().at(-1);
  const isBelow = front && element.compareDocumentPosition(front) === Node.DOCUMENT_POSITION_FOLLOWING;
  return isBelow ? front : undefined;
}

export const isBehindWindow = (element: Element): boolean => !!coverOf(element);

/** Screen readers then tell its title, and the next Tab leads to its first control. */
function focusWindow(overlay: Overlay | undefined): void {
  const dialog = (overlay?.shadowRoot ?? overlay)?.querySelector<HTMLElement>('[role][tabindex]');
  (dialog ?? overlay)?.focus({ preventScroll: true });
}

/**
 * Screen readers and keys find only the window in front. Ionic hides the pages below it, but not the windows there, and
 * gives the focus to each window that has opened, and back after each that has closed, whatever lies over it.
 */
export function hideCoveredWindows(): void {
  const look = (): void => {
    const shown = presented();
    shown.pop()?.removeAttribute('aria-hidden');
    for (const covered of shown) covered.setAttribute('aria-hidden', 'true');
  };
  // What had the focus before may have gone.
  const keepFocus = (): void => {
    if (document.activeElement === document.body) focusWindow(presented().at(-1));
  };
  for (const kind of ['Modal', 'Alert', 'ActionSheet', 'Popover']) {
    // When a window begins to open, Ionic has just taken the focus from what lies below.
    for (const step of ['WillPresent', 'WillDismiss']) document.addEventListener(`ion${kind}${step}`, look);
    // Right after this event Ionic shows the window to screen readers, even if it is covered.
    document.addEventListener(`ion${kind}DidPresent`, () => setTimeout(look));
    document.addEventListener(`ion${kind}DidDismiss`, () => setTimeout(keepFocus));
  }
  document.addEventListener('focusin', ({ target, relatedTarget }) => {
    const front = coverOf(target as Element);
    focusWindow(front);
    // A window that has opened below takes the focus from the control that the customer is about to press.
    const control = relatedTarget as HTMLElement | null;
    if (control !== front && front?.contains(control)) control?.focus({ preventScroll: true });
  });
}

/**
 * While an overlay is open, Ionic hides the pages from screen readers. When two close at the same time, neither shows
 * the pages again, so that is done here.
 */
export function showPagesAfterOverlays(): void {
  const look = (): void => {
    if (overlayIsOpen() || document.querySelector(loader)) return;
    document.getElementById('ion-nav')?.removeAttribute('aria-hidden');
    document.body.classList.remove('backdrop-no-scroll');
  };
  for (const kind of ['Modal', 'Alert', 'ActionSheet', 'Popover', 'Loading']) {
    document.addEventListener(`ion${kind}DidDismiss`, () => setTimeout(look));
  }
}

type AlertOptions = NonNullable<Parameters<AlertController['create']>[0]>;

/**
 * An alert that stays until the customer has answered by a button: when the app closes all windows on its way to
 * another page, it comes back over that page. Delivers the role of the button.
 */
export async function insist(
  alerts: AlertController,
  options: AlertOptions,
  prepare?: (alert: HTMLIonAlertElement) => void,
): Promise<string | undefined> {
  for (;;) {
    const alert = await alerts.create({ backdropDismiss: false, ...options });
    prepare?.(alert);
    await alert.present();
    const { role } = await alert.onDidDismiss();
    if (role !== closedByApp) return role;
  }
}
