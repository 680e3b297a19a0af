import type { Area } from '../core/area.ts';

/** Opening a deposit. */
export const newDeposits: Area = () => {};
