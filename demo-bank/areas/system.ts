import type { Area } from '../core/area.ts';

/** Settings of the bank, versions, content collections and dictionaries. */
export const system: Area = () => {};
