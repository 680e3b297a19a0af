import { expect, it } from 'vitest';
import { draggedLift, snapLift, snapTarget } from './list-sheet';

it.each([
  ['up', 501, 1000],
  ['down', 501, 500],
  ['up', 500, 500],
  ['down', 500, 0],
  ['up', 10, 500],
  ['down', 10, 0],
])('let go on its way %s at %i, the sheet goes to %i', (way, lift, target) => {
  expect(snapTarget(way === 'up', lift, 1000)).toBe(target);
});

it('the sheet follows the finger within its limits, after a scrolled list has scrolled back', () => {
  expect([draggedLift(120, 500, 0, 1000), draggedLift(900, 500, 0, 1000), draggedLift(-900, 500, 0, 1000)]).toEqual([
    620, 1000, 0,
  ]);
  expect([draggedLift(-80, 1000, 50, 1000), draggedLift(-110, 1000, 50, 1000)]).toEqual([1000, 990]);
});

it('the sheet speeds up on its way, and stops before its target', () => {
  const way = (from: number, target: number): unknown[] => [0, 1, 2, 3, 4].map((tick) => snapLift(from, target, tick));
  expect(way(0, 20)).toEqual([0, 3, 9, 18, undefined]);
  expect(way(20, 0)).toEqual([20, 17, 11, 2, undefined]);
});
