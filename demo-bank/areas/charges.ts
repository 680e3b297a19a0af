import type { Area } from '../core/area.ts';

/** Government charges and payer documents. */
export const charges: Area = () => {};
