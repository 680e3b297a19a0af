import type { Area } from '../core/area.ts';

/** Offices, machines, exchange rates, news. */
export const info: Area = () => {};
