import type { Area } from '../core/area.ts';
import { some } from '../core/lists.ts';
import { creditTypes } from '../data/credit-types.ts';

/** Asking for a credit, and paying it off early. */
export const newCredits: Area = (bank) => {
  bank.service('credit_type', ({ customer }) => customer && some(creditTypes));
};
