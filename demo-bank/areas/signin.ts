import type { Area } from '../core/area.ts';

/** Signing in: the customer, the device PIN, the password. */
export const signin: Area = () => {};
