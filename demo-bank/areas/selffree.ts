import type { Area } from '../core/area.ts';

/** Transfers between own accounts. */
export const selffree: Area = () => {};
