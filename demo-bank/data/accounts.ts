import type { Product } from '../core/customer.ts';
import type { Makers } from '../core/products.ts';

/** The accounts that each customer begins with. */
export const accountsOf = (login: string, { account }: Makers): Product[] =>
  login === 'demo'
    ? [
        account({
          id: '1010',
          last: '7710',
          balance: '310000.00',
          info: 'Накопительный',
          interestRate: '9,5%',
        }),
        account({ id: '1011', last: '5526', balance: '12480.55', info: 'Текущий счёт' }),
        account({ id: '1013', last: '8856', balance: '2680.00', currency: 'CNY', info: 'Счёт в юанях' }),
        account({ id: '1012', last: '3302', balance: '2412.50', currency: 'USD', info: 'Долларовый счёт на отпуск' }),
      ]
    : [
        account({ id: '2010', last: '6218', balance: '164000.00', info: 'На мастерскую' }),
        account({ id: '2011', last: '6250', balance: '1250.00', currency: 'EUR', info: 'Счёт в евро' }),
      ];
