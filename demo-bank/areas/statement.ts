import type { Area } from '../core/area.ts';

/** Statements of an account. */
export const statement: Area = () => {};
