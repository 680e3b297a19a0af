import type { Area } from '../core/area.ts';

/** Providers, conversion, QR codes, banks. */
export const payments: Area = () => {};
