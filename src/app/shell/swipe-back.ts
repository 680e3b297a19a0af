/** How near to the left edge the finger has to start, and how far it has to go. */
const edge = 20;
const distance = 50;

/** A swipe to the right that starts at the left edge. */
export function onSwipeBack(action: () => void): void {
  let start: Touch | undefined;
  const options = { capture: true, passive: true };
  document.addEventListener(
    'touchstart',
    ({ touches }) => (start = touches.length === 1 && touches[0].clientX <= edge ? touches[0] : undefined),
    options,
  );
  document.addEventListener(
    'touchend',
    ({ changedTouches }) => {
      if (!start) return;
      const right = changedTouches[0].clientX - start.clientX;
      const down = Math.abs(changedTouches[0].clientY - start.clientY);
      start = undefined;
      if (right >= distance && right > 2 * down) action();
    },
    options,
  );
}
