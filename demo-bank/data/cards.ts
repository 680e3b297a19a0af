import type { Product } from '../core/customer.ts';
import { day } from '../core/days.ts';
import type { Makers } from '../core/products.ts';
import { cardNumber, masked } from './numbers.ts';

/** The cards that each customer begins with. */
export const cardsOf = (login: string, { card }: Makers): Product[] =>
  login === 'demo'
    ? [
        card({ id: '1001', last: '4471', balance: '84320.17', alias: 'Зарплатная', info: 'Карта «Заречная»' }),
        card({
          id: '1003',
          last: '7719',
          balance: '5000.00',
          alias: 'Карта Миши',
          info: 'Детская карта',
          generalCardNumber: masked(cardNumber('220012', '4471')),
          cardSign: 'MIKHAIL KONSTANTINOPOLSKII',
          cardTypeCaption: 'Maestro',
          installedPin: 'false',
        }),
        card({
          id: '1004',
          last: '0926',
          balance: '107000.00',
          limit: '150000.00',
          alias: 'Кредитная «Сто дней»',
          info: 'Карта «Сто дней»',
          vid: '5',
          cardModeCaption: 'Кредитная',
          cardTypeCaption: 'MasterCard Standard',
          creditInformation: {
            contractNum: 'КК-0926',
            contractDate: day(0, -20),
            amount: '150000.00',
            creditPercent: '27,9%',
            nextPayDate: day(12),
            nextPaymentAmount: '4300.00',
            minimumAmount: '4300.00',
          },
        }),
        card({ id: '1005', last: '6604', balance: '1250.40', info: 'Для покупок в интернете', isVirtual: true }),
        card({
          id: '1006',
          last: '1183',
          balance: '0.00',
          info: 'Карта «Классика»',
          cardTypeCaption: 'Visa Classic',
          status: 'block',
          endDate: day(0, 3),
        }),
      ]
    : [
        card({ id: '2001', last: '5108', balance: '87145.60', info: 'Карта «Попутная»' }),
        card({
          id: '2002',
          last: '9940',
          balance: '960.00',
          info: 'Карта «Классика»',
          cardTypeCaption: 'Visa Classic',
        }),
      ];
