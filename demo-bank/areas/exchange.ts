import type { Area } from '../core/area.ts';

/** Exchange rates and the exchange between own accounts. */
export const exchange: Area = () => {};
