import type { Area } from '../core/area.ts';

/** Transfers and payments to others. */
export const transfers: Area = () => {};
