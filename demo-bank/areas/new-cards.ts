import type { Area } from '../core/area.ts';
import { cardProgrammes } from '../data/card-programmes.ts';

/** Ordering a card. */
export const newCards: Area = (bank) => {
  bank.service('progcard', () => cardProgrammes);
};
