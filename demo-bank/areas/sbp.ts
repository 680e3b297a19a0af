import type { Area } from '../core/area.ts';

/** The Faster Payments System. */
export const sbp: Area = () => {};
