const edgePx = 20;
const swipePx = 50;

/** A swipe to the right that starts at the left edge. */
export function onSwipeBack(action: () => void): void {
  let start: Touch | undefined;
  const options = { capture: true, passive: true };
  document.addEventListener(
    'touchstart',
    ({ touches: { length, 0: touch } }) =>
      (start = length === 1 && touch && touch.clientX <= edgePx ? touch : undefined),
    options,
  );
  document.addEventListener(
    'touchend',
    ({ changedTouches: { 0: end } }) => {
      if (!start || !end) return;
      const right = end.clientX - start.clientX;
      const down = Math.abs(end.clientY - start.clientY);
      start = undefined;
      if (right >= swipePx && right > 2 * down) action();
    },
    options,
  );
}
