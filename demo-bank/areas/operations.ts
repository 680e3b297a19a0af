import type { Area } from '../core/area.ts';

/** The history of operations. */
export const operations: Area = () => {};
