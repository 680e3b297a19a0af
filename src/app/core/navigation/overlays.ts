const overlays = 'ion-modal, ion-alert, ion-action-sheet, ion-popover, ion-toast, ion-picker-legacy';

/** The role with which they close then: an alert that must be answered comes back. */
export const closedByApp = 'closed-by-app';

interface Overlay extends HTMLElement {
  dismiss(data?: unknown, role?: string): Promise<boolean>;
}

/**
 * Closes every modal window, alert, sheet, popover and toast, whoever opened it. The lock and every forced way to
 * sign-in call it, so that nothing of the customer stays in sight.
 */
export async function closeAllOverlays(): Promise<void> {
  // From the top: a window that closes may otherwise give the focus back to one that is about to go.
  const open = [...document.querySelectorAll<Overlay>(overlays)].reverse();
  await Promise.allSettled(open.map((overlay) => overlay.dismiss(undefined, closedByApp)));
}

/** A window, alert or sheet waits for the customer. The loader and toasts don't count. */
export function overlayIsOpen(): boolean {
  return !!document.querySelector(':is(ion-modal, ion-alert, ion-action-sheet, ion-popover):not(.overlay-hidden)');
}
