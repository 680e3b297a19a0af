import type { Area } from '../core/area.ts';

/** Templates and regular payments. */
export const templates: Area = () => {};
