import type { Area } from '../core/area.ts';

/** Requests about products: closing, locking, reissue, an additional card. */
export const productRequests: Area = () => {};
