import type { Area } from '../core/area.ts';

/** References: certificates the customer orders. */
export const references: Area = () => {};
