/** How far the sheet is lifted: the strip of tabs alone, half of the list, the whole list. */
export type SheetPosition = 'top' | 'middle' | 'bottom';

export const liftOf = (position: SheetPosition, height: number): number =>
  ({ top: height, middle: height / 2, bottom: 0 })[position];

/** Where the sheet stands while a finger pulls it; a scrolled list comes back first. */
export const draggedLift = (travel: number, resting: number, scrolled: number, height: number): number =>
  Math.min(height, Math.max(0, travel + resting + 2 * scrolled));

/** Where it goes when it is let go. */
export function snapTarget(up: boolean, lift: number, height: number): number {
  const half = height / 2;
  if (lift > half) return up ? height : half;
  return up ? half : 0;
}

/** The sheet's lift at each tick of its accelerating way to the target; undefined once it would pass the target. */
export function snapLift(from: number, target: number, tick: number): number | undefined {
  const way = (3 * tick * (tick + 1)) / 2;
  return way <= Math.abs(target - from) ? from + Math.sign(target - from) * way : undefined;
}
