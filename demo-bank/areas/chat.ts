import type { Area } from '../core/area.ts';

/** The chat. */
export const chat: Area = () => {};
