import { schedule, type Terms } from '../core/credit.ts';
import { kopecks } from '../core/money.ts';
import type { Life, Monthly } from './history.ts';

const pay = (day: number, rubles: number, partner: string, details: string): Monthly => ({
  day,
  amount: rubles * 100,
  partner,
  details,
  category: 'Доходы',
  subcategory: 'Зарплата',
});

const bill = (day: number, rubles: number, partner: string, details: string, category: string): Monthly => ({
  day,
  amount: -rubles * 100,
  partner,
  details,
  category,
  subcategory: category,
});

const exchange = (day: number, units: number): Monthly => ({
  day,
  amount: units * 100,
  partner: 'Банк Заречный',
  details: 'Покупка валюты',
  category: 'Переводы',
  subcategory: 'Обмен валюты',
});

const repayment = (terms: Terms): Monthly => ({
  day: terms.day,
  amount: -kopecks(schedule(terms).planPays[0].amount),
  partner: 'Банк Заречный',
  details: 'Погашение кредита',
  category: 'Банковские услуги',
  subcategory: 'Кредиты',
});

/** How each customer has lived from his products: his history follows from it. */
export const livesOf = (login: string, credit: Terms): Life[] =>
  login === 'demo'
    ? [
        {
          product: '1001',
          to: '1010',
          monthly: [
            pay(5, 55_200, 'ООО «Верхнеозёрское бюро»', 'Заработная плата'),
            pay(20, 46_000, 'ООО «Верхнеозёрское бюро»', 'Аванс'),
            repayment(credit),
            bill(12, 6_318, 'ТСЖ «Лесная, 14»', 'Жилищно-коммунальные услуги, лицевой счёт 007133418', 'Услуги'),
            bill(15, 5_000, 'Галина Сергеевна М.', 'Маме', 'Переводы'),
          ],
        },
        { product: '1003', from: '1011', spends: ['Рестораны, кафе, бары'] },
        { product: '1004', from: '1011', spends: ['Покупки'] },
        { product: '1012', spends: [], monthly: [exchange(18, 30)] },
      ]
    : [
        {
          product: '2001',
          to: '2010',
          monthly: [
            pay(10, 41_500, 'ИП Верхнеозёрская Н. С.', 'Заработная плата'),
            pay(25, 33_000, 'ИП Верхнеозёрская Н. С.', 'Аванс'),
            repayment(credit),
            bill(8, 4_870, 'ТСЖ «Озёрная, 22»', 'Жилищно-коммунальные услуги', 'Услуги'),
          ],
        },
        { product: '2011', spends: [], monthly: [exchange(21, 50)] },
      ];
