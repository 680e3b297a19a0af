import type { Area } from '../core/area.ts';

/** Letters to and from the bank. */
export const letters: Area = () => {};
