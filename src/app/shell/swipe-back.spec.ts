import { expect, it, vi } from 'vitest';
import { onSwipeBack } from './swipe-back';

const back = vi.fn();
onSwipeBack(back);

const touch = (on: Element, type: string, clientX: number, clientY: number): void => {
  const touches = [{ clientX, clientY }];
  on.dispatchEvent(Object.assign(new Event(type, { bubbles: true }), { touches, changedTouches: touches }));
};

it.each([
  ['from the edge leads back', 20, 0, 1, '<p></p>'],
  ['from beside it does not', 21, 0, 0, '<p></p>'],
  ['that scrolls does not', 20, 60, 0, '<p></p>'],
  ['that pulls a card in does not', 20, 0, 0, '<div data-mark="edge-pulls"><p></p></div>'],
])('a swipe %s', (_, x, down, times, page) => {
  back.mockClear();
  document.body.innerHTML = page;
  const on = document.querySelector('p')!;
  touch(on, 'touchstart', x, 0);
  touch(on, 'touchend', x + 100, down);
  expect(back).toHaveBeenCalledTimes(times);
});
