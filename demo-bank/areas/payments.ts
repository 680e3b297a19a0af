import type { Area } from '../core/area.ts';
import { some } from '../core/lists.ts';
import { banks, foreignBanks } from '../data/banks.ts';

/** Providers, conversion, QR codes, banks. */
export const payments: Area = (bank) => {
  bank.service('banks_ru', ({ query }) => {
    const text = (query['context'] ?? '').trim().toLowerCase();
    return some(banks.filter(({ bik, name }) => bik.startsWith(text) || name.toLowerCase().includes(text)));
  });
  bank.service('banks_int', ({ query }) => {
    const text = (query['swift'] ?? '').trim().toUpperCase();
    return some(foreignBanks.filter(({ swift }) => swift.startsWith(text)));
  });
};
