import type { Area } from '../core/area.ts';

/** What the bank reads from a scanned code or a link. */
export const sbpQr: Area = () => {};
