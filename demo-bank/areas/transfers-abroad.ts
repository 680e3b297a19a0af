import type { Area } from '../core/area.ts';

/** Transfers in other currencies. */
export const transfersAbroad: Area = () => {};
