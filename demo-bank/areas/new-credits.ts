import type { Area } from '../core/area.ts';

/** Asking for a credit, and paying it off early. */
export const newCredits: Area = () => {};
