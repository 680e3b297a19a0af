import type { Area } from '../core/area.ts';

/** Credits, the cash loan, new products. */
export const loans: Area = () => {};
