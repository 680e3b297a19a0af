interface BackButtonEvent extends Event {
  readonly detail: {
    register(priority: number, handler: (next: () => void) => Promise<void> | void): void;
  };
}

/**
 * The phone's back key. Of all handlers only the one with the highest priority is called; `next` hands the key on.
 * Ionic's windows and alerts stand at 100, its own step back at 0. Returns the way to stop listening.
 */
export function onBackButton(priority: number, handler: (next: () => void) => Promise<void> | void): () => void {
  const listener = (event: Event): void => (event as BackButtonEvent).detail.register(priority, handler);
  document.addEventListener('ionBackButton', listener);
  return () => document.removeEventListener('ionBackButton', listener);
}
