import { marked } from '@app/core/navigation/marks';

const edgePx = 20;
const swipePx = 50;

/** A swipe to the right that starts at the left edge, on nothing that is pulled from there. */
export function onSwipeBack(action: () => void): void {
  let start: Touch | undefined;
  const options = { capture: true, passive: true };
  document.addEventListener(
    'touchstart',
    ({ target, touches: { length, 0: touch } }) => {
      const isSwipe = length === 1 && !(target as Element).closest(marked('edge-pulls'));
      start = isSwipe && touch && touch.clientX <= edgePx ? touch : undefined;
    },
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
