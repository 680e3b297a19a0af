import type { Area } from '../core/area.ts';

/** The PIN of a card. */
export const cardPin: Area = () => {};
