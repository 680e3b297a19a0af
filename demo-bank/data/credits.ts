import type { Terms } from '../core/credit.ts';

interface Credit {
  id: string;
  last: string;
  info: string;
  terms: Terms;
  editRepaymentDate?: string;
}

/** The credits that each customer begins with. He pays them from his first card. */
export const creditsOf = (login: string): Credit[] => [
  login === 'demo'
    ? {
        id: '1040',
        last: '9014',
        info: 'Кредит на машину',
        terms: { amount: 900_000_00, percent: 14.9, months: 60, paid: 17, day: 9 },
      }
    : {
        id: '2040',
        last: '7702',
        info: 'Кредит на ремонт',
        editRepaymentDate: 'true',
        terms: { amount: 250_000_00, percent: 19.5, months: 24, paid: 5, day: 14 },
      },
];
