import type { Area } from '../core/area.ts';

/** The customer: picture, correspondents, devices, payment schedule. */
export const customer: Area = () => {};
