import type { Area } from '../core/area.ts';

/** Providers: mobile phones, utilities, everything in the catalogue. */
export const providerPayments: Area = () => {};
