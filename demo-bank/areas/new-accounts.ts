import type { Area } from '../core/area.ts';

/** Opening an account. */
export const newAccounts: Area = () => {};
