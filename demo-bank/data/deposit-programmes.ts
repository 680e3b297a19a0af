import type { DepositProduct } from '../../src/app/new-products/deposits/deposit.types.ts';

const schedules = {
  monthly: { id: 1, name: 'Ежемесячно', code: 1 },
  quarterly: { id: 2, name: 'Ежеквартально', code: 2 },
  atEnd: { id: 3, name: 'В конце срока', code: 3 },
};

const rubles = { currCode: '810', currIsoCode: 'RUB' };
const dollars = { currCode: '840', currIsoCode: 'USD' };
const yuan = { currCode: '156', currIsoCode: 'CNY' };
const term = (validDay: number, validDayFrom: number, validDayTo: number) => ({ validDay, validDayFrom, validDayTo });
const onDemand = term(0, 0, 0);

/** The defaults of a deposit: interest goes to an account, no options, not advertised. */
const plain = {
  percentOnDeposit: false,
  percentOnAccount: true,
  percentOnCard: true,
  move: false,
  remove: false,
  useProgressiveRate: false,
  favourites: false,
};

/** The deposits that can be opened. */
export const depositProgrammes: readonly DepositProduct[] = [
  {
    ...{ ...plain, ...rubles, ...term(91, 91, 367) },
    id: 801,
    caption: 'Зимний капитал',
    description: '<p>Высокая ставка на <b>весь срок</b>.</p><ul><li>без пополнения;</li><li>без снятия.</li></ul>',
    minAmount: '10000.00',
    maxAmount: '5000000.00',
    percentValue: '15.4',
    paymentPercentSchedule: schedules.atEnd,
    imageUrl: '/public/pictures/offer-winter.svg',
    favourites: true,
  },
  {
    ...{ ...plain, ...rubles, ...term(91, 91, 181) },
    id: 802,
    caption: 'Первые шаги',
    description: '<p>Чтобы начать копить.</p>',
    minAmount: '1000.00',
    maxAmount: '300000.00',
    minRefillAmount: '500.00',
    percentValue: '13',
    paymentPercentSchedule: schedules.monthly,
    ...{ move: true, remove: true },
  },
  {
    ...{ ...plain, ...rubles, ...term(181, 91, 367) },
    id: 803,
    caption: 'Копилка',
    description: '<p>Проценты прибавляются ко вкладу каждый месяц.</p>',
    minAmount: '5000.00',
    maxAmount: '1500000.00',
    minRefillAmount: '1000.00',
    percentValue: '14.2',
    percentOnDeposit: true,
    paymentPercentSchedule: schedules.monthly,
    move: true,
  },
  {
    ...{ ...plain, ...rubles, ...term(367, 181, 367) },
    id: 804,
    caption: 'Растущий процент для пенсионеров',
    minAmount: '3000.00',
    useProgressiveRate: true,
    progressiveRates: [
      { dayFrom: 1, dayTo: 90, rate: 12 },
      { dayFrom: 91, dayTo: 181, rate: 14.5 },
      { dayFrom: 182, dayTo: 367, rate: 16.1 },
    ],
    paymentPercentSchedule: schedules.quarterly,
  },
  {
    ...{ ...plain, ...rubles, ...onDemand },
    id: 805,
    caption: 'Свободный доступ',
    description: '<p>Деньги всегда под рукой.</p>',
    minAmount: '1000.00',
    maxAmount: '10000000.00',
    minRefillAmount: '100.00',
    percentValue: '11.25',
    paymentPercentSchedule: schedules.monthly,
    ...{ move: true, remove: true },
  },
  {
    ...{ ...plain, ...dollars, ...term(181, 91, 367) },
    id: 806,
    caption: 'Валютный запас',
    minAmount: '500.00',
    maxAmount: '100000.00',
    percentValue: '2.5',
    paymentPercentSchedule: schedules.atEnd,
  },
  {
    ...{ ...plain, ...dollars, ...term(367, 181, 367) },
    id: 807,
    caption: 'Валютный год',
    minAmount: '1000.00',
    percentValue: '3.1',
    percentOnDeposit: true,
    paymentPercentSchedule: schedules.quarterly,
    move: true,
  },
  {
    ...{ ...plain, ...yuan, ...onDemand },
    id: 808,
    caption: 'Юань под рукой',
    minAmount: '1000.00',
    percentValue: '1.5',
    paymentPercentSchedule: schedules.monthly,
    ...{ move: true, remove: true },
  },
  {
    ...{ ...plain, ...yuan, ...term(91, 91, 367) },
    id: 809,
    caption: 'Юань на срок',
    minAmount: '500.00',
    maxAmount: '1000000.00',
    percentValue: '2.1',
    paymentPercentSchedule: schedules.atEnd,
  },
];
