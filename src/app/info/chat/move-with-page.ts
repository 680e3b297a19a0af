import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, finalize, fromEvent, merge } from 'rxjs';

/**
 * Moves an element that lies beside the page of `host` with that page: a frame that is moved into the page would load
 * anew. `seen` is told when the page comes into view, and when it has gone.
 */
export function moveWithPage(
  host: Element,
  follower: () => HTMLElement | null | undefined,
  seen: (inView: boolean) => void,
): void {
  let nextFrame = 0;

  const move = (page: HTMLElement): void => {
    // An iPhone moves the frame within the page, Android the page itself.
    const frame = host.closest('app-page');
    const style = follower()?.style;
    if (style && frame && page.parentElement) {
      const [at, rest] = [frame.getBoundingClientRect(), page.parentElement.getBoundingClientRect()];
      style.transform = `translate(${at.x - rest.x}px, ${at.y - rest.y}px)`;
      style.opacity = String(Number(getComputedStyle(page).opacity) * Number(getComputedStyle(frame).opacity));
      // It comes after all pages, and so lies over its own, but under one that comes in over both.
      style.zIndex = page.style.zIndex;
    }
    nextFrame = requestAnimationFrame(() => move(page));
  };
  const stop = (): void => {
    cancelAnimationFrame(nextFrame);
    for (const name of ['transform', 'opacity', 'z-index']) follower()?.style.removeProperty(name);
  };

  // Ionic's events of a page don't bubble.
  const events = ['ionViewWillEnter', 'ionViewDidEnter', 'ionViewWillLeave', 'ionViewDidLeave'];
  merge(...events.map((name) => fromEvent(document, name, { capture: true })))
    .pipe(
      filter(({ target }) => (target as Element).contains(host)),
      takeUntilDestroyed(),
      finalize(stop),
    )
    .subscribe(({ type, target }) => {
      seen(type !== 'ionViewDidLeave');
      stop();
      if (type.includes('Will')) move(target as HTMLElement);
    });
}
