import type { Area } from '../core/area.ts';

/** Paying off a credit. */
export const creditPayments: Area = () => {};
