import type { Product } from '../core/customer.ts';
import { day } from '../core/days.ts';
import type { Makers } from '../core/products.ts';
import { bank } from './bank.ts';
import { accountNumber } from './numbers.ts';

/** From one day to another, counted in months from today. */
const term = (begun: number, ends: number) => {
  const [beginDate, endDate] = [day(0, begun), day(0, ends)];
  const days = (Date.parse(endDate) - Date.parse(beginDate)) / 86_400_000;
  return { beginDate, endDate, closeDate: endDate, periodDeposit: String(days) };
};

/** The deposits that each customer begins with. */
export const depositsOf = (login: string, { deposit }: Makers): Product[] =>
  login === 'demo'
    ? [
        deposit({
          id: '1030',
          last: '2047',
          balance: '300000.00',
          info: 'Зимний капитал',
          interestRate: '15,4%',
          ...term(-2, 4),
          contractNumber: 'ДВ-2047',
          depositPeriodPayPercent: 'at the end of the deposit period',
          depositPercentAcc: accountNumber('40817', '810', '7710', bank.bik),
          depositIsMove: 'false',
          depositIsRemove: 'false',
          interestAmountFact: '7721.10',
          depositInterestAmountBeforeEnd: '22910.14',
        }),
        deposit({
          id: '1031',
          last: '2093',
          balance: '120000.00',
          info: 'Свободный доступ',
          interestRate: '11,25%',
          ...term(-7, 5),
          contractNumber: 'ДВ-2093',
          depositPeriodPayPercent: 'monthly',
          isCapitaliz: 'true',
          depositIsMove: 'true',
          depositBeginDate: day(0, -7),
          depositEndDate: day(0, 4),
          minimumAmount: '1000.00',
          depositIsRemove: 'true',
          depositPartialBeginDate: day(0, -6),
          depositPartialEndDate: day(0, 5),
          limit: '10000.00',
          amountAvailForDebit: '110000.00',
          interestAmountFact: '1087.40',
        }),
      ]
    : [
        deposit({
          id: '2030',
          last: '3118',
          balance: '75000.00',
          info: 'Растущий процент',
          interestRate: '12,8%',
          ...term(-4, 8),
          contractNumber: 'ДВ-3118',
          depositPeriodPayPercent: 'quarterly',
          interestAmountFact: '3120.00',
        }),
      ];
