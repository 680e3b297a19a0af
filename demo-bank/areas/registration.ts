import type { Area } from '../core/area.ts';

/** Registration of a new customer and recovery of the sign-in data. */
export const registration: Area = () => {};
