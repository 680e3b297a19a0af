import type { Area } from '../core/area.ts';

/** Push notifications. */
export const push: Area = () => {};
