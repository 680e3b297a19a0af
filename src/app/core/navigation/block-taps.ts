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
  const blocked = new AbortController();
  const ignorePress = (event: Event): void => {
    const isPress = event.type === 'click' || (event as KeyboardEvent).key === 'Enter';
    // The app's own clicks, on a link, pass.
    if (!isPress || !event.isTrusted) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  for (const event of ['click', 'keydown'])
    element?.addEventListener(event, ignorePress, { capture: true, signal: blocked.signal });
  markApp();
  return () => {
    cover.remove();
    blocked.abort();
    markApp();
  };
}

/** Tells the journeys when a tap would do nothing. */
const markApp = (): void => {
  document.querySelector('ion-app')?.classList.toggle('taps-blocked', !!document.querySelector('.tap-cover'));
};
