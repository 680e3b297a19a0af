import type { Area } from '../core/area.ts';

/** Ordering a card. */
export const newCards: Area = () => {};
