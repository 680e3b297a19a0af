/** Less than what makes a phone scroll. */
const dragStartsPx = 6;
const flickPxPerMs = 0.3;
const speedMeasuredMs = 100;

export interface DragHandlers {
  readonly axis: 'x' | 'y';
  /** The page doesn't scroll under this element, so a drag may begin in any direction. */
  readonly anyStart?: boolean;
  /** Asked once the finger moves along the axis. False leaves the movement to the page, which may scroll. */
  claim(distance: number, target: Element): boolean;
  /** Px from where the finger came down. */
  move(distance: number): void;
  end(distance: number, flick: boolean): void;
}

/** Reports drags of a finger or the mouse on an element. Returns the function that stops watching. */
export function watchDrags(element: HTMLElement, handlers: DragHandlers): () => void {
  const watching = new AbortController();
  let gesture = new AbortController();
  let dragging = false;

  element.addEventListener(
    'pointerdown',
    (start) => {
      if (!start.isPrimary || start.button) return;
      gesture.abort();
      gesture = new AbortController();
      const { signal } = gesture;
      let last = { distance: 0, time: start.timeStamp };
      let way = [last];
      dragging = false;

      const follow = (event: PointerEvent): void => {
        if (!event.isPrimary) return;
        const x = event.clientX - start.clientX;
        const y = event.clientY - start.clientY;
        const [along, across] = handlers.axis === 'x' ? [x, y] : [y, x];
        if (!dragging) {
          if (Math.max(Math.abs(x), Math.abs(y)) < dragStartsPx) return;
          const fits = handlers.anyStart || Math.abs(along) > Math.abs(across);
          dragging = fits && handlers.claim(along, start.target as Element);
          if (!dragging) return gesture.abort();
        }
        last = { distance: along, time: event.timeStamp };
        way = [...way.filter(({ time }) => event.timeStamp - time <= speedMeasuredMs), last];
        handlers.move(along);
      };
      const finish = (event: PointerEvent): void => {
        if (!event.isPrimary) return;
        gesture.abort();
        if (!dragging) return;
        // A mouse fires a click at the end of a drag, which must still find `dragging` set.
        setTimeout(() => (dragging = false));
        const first = way.find(({ time }) => event.timeStamp - time <= speedMeasuredMs) ?? last;
        const speed = (last.distance - first.distance) / Math.max(1, last.time - first.time);
        handlers.end(last.distance, Math.abs(speed) > flickPxPerMs && Math.sign(speed) === Math.sign(last.distance));
      };
      document.addEventListener('pointermove', follow, { signal });
      document.addEventListener('pointerup', finish, { signal });
      document.addEventListener('pointercancel', finish, { signal });
    },
    { signal: watching.signal },
  );

  // A claimed drag must neither scroll the page nor end as a tap on what lies under the finger.
  element.addEventListener('touchmove', (event) => dragging && event.preventDefault(), {
    passive: false,
    signal: watching.signal,
  });
  // The browser must not start dragging an image either.
  element.addEventListener('dragstart', (event) => event.preventDefault(), { signal: watching.signal });
  element.addEventListener(
    'click',
    (event) => {
      if (!dragging) return;
      event.preventDefault();
      event.stopPropagation();
    },
    { capture: true, signal: watching.signal },
  );
  return () => {
    watching.abort();
    gesture.abort();
  };
}
