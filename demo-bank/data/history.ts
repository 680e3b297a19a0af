import type { Customer, Operation, Product } from '../core/customer.ts';
import { kopecks } from '../core/money.ts';
import { convert } from '../core/rates.ts';

/** What somebody does again and again. Amounts in whole rubles, from and to. */
interface Habit {
  category: string;
  subcategory: string;
  partner: string;
  place?: string;
  details?: string;
  from: number;
  to: number;
  /** How often in a month. */
  often: number;
}

const habits: readonly Habit[] = [
  {
    category: 'Продукты',
    subcategory: 'Супермаркеты',
    partner: 'Супермаркет «Корзинка»',
    place: 'Заречье, Набережная улица, 3',
    from: 640,
    to: 4200,
    often: 7,
  },
  {
    category: 'Продукты',
    subcategory: 'Хлеб',
    partner: 'Лавка «Северный хлеб»',
    place: 'Заречье, Лесная улица, 9',
    from: 120,
    to: 680,
    often: 6,
  },
  {
    category: 'Продукты',
    subcategory: 'Рынок',
    partner: 'Фермерский рынок «Околица»',
    place: 'Заречье, Торговая площадь, 1',
    from: 450,
    to: 2300,
    often: 2,
  },
  {
    category: 'Рестораны, кафе, бары',
    subcategory: 'Кафе',
    partner: 'Кофейня «Первый снег»',
    place: 'Заречье, Озёрная улица, 22',
    from: 190,
    to: 720,
    often: 6,
  },
  {
    category: 'Рестораны, кафе, бары',
    subcategory: 'Рестораны',
    partner: 'Ресторан «Пристань»',
    place: 'Заречье, Набережная улица, 17',
    from: 1800,
    to: 5600,
    often: 1,
  },
  {
    category: 'Автомобили и транспорт',
    subcategory: 'Такси',
    partner: 'Такси «Белая ночь»',
    from: 210,
    to: 980,
    often: 4,
  },
  {
    category: 'Автомобили и транспорт',
    subcategory: 'Топливо',
    partner: 'АЗС «Полный бак»',
    place: 'Заречье, Приморское шоссе, 41',
    from: 1600,
    to: 3400,
    often: 2,
  },
  {
    category: 'Автомобили и транспорт',
    subcategory: 'Ремонт и обслуживание',
    partner: 'Автосервис «На Лесной»',
    place: 'Заречье, Лесная улица, 14',
    from: 2400,
    to: 9800,
    often: 0.3,
  },
  {
    category: 'Красота и здоровье',
    subcategory: 'Аптеки',
    partner: 'Аптека «Ромашка»',
    place: 'Заречье, Лесная улица, 2',
    from: 230,
    to: 1900,
    often: 2,
  },
  {
    category: 'Красота и здоровье',
    subcategory: 'Салоны красоты',
    partner: 'Студия «Локон»',
    place: 'Заречье, Озёрная улица, 5',
    from: 1500,
    to: 4200,
    often: 0.7,
  },
  {
    category: 'Покупки',
    subcategory: 'Одежда и обувь',
    partner: 'Универмаг «Заречный»',
    place: 'Заречье, Торговая площадь, 4',
    from: 1900,
    to: 8900,
    often: 1,
  },
  {
    category: 'Покупки',
    subcategory: 'Интернет-магазины',
    partner: 'Интернет-магазин «Сорока»',
    from: 390,
    to: 6400,
    often: 2,
  },
  {
    category: 'Покупки',
    subcategory: 'Дом и ремонт',
    partner: 'Магазин «Мастерок»',
    place: 'Заречье, Приморское шоссе, 12',
    from: 700,
    to: 7200,
    often: 0.7,
  },
  {
    category: 'Отдых и путешествия',
    subcategory: 'Кино и театр',
    partner: 'Кинотеатр «Заря»',
    place: 'Заречье, Озёрная улица, 30',
    from: 600,
    to: 1900,
    often: 1,
  },
  {
    category: 'Отдых и путешествия',
    subcategory: 'Билеты',
    partner: 'Железная дорога «Северный путь»',
    from: 2100,
    to: 9400,
    often: 0.3,
  },
  { category: 'Услуги', subcategory: 'Мобильная связь', partner: 'Оператор «Эхо»', from: 550, to: 550, often: 1 },
  {
    category: 'Услуги',
    subcategory: 'Интернет и телевидение',
    partner: 'Провайдер «Тихая сеть»',
    from: 790,
    to: 790,
    often: 1,
  },
  {
    category: 'Снятие наличных',
    subcategory: 'Банкоматы',
    partner: 'Банкомат Банка Заречного',
    place: 'Заречье, Торговая площадь, 2',
    from: 1000,
    to: 10000,
    often: 0.7,
  },
];

/** What comes and goes on fixed days of each month. */
interface Monthly {
  day: number;
  amount: number;
  category: string;
  subcategory: string;
  partner: string;
  details: string;
}

export interface Life {
  /** The product most of the money goes through. */
  main: string;
  /** What is left at the end of the month goes there. */
  savings: string;
  monthly: readonly Monthly[];
  /** The same seed gives the same life. */
  seed: number;
}

/** Numbers that look random and are the same each time. */
function sequence(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}

/** A year of operations, newest first, that ends with today's balances. */
export function history(products: readonly Product[], { main, savings, monthly, seed }: Life): Operation[] {
  const random = sequence(seed);
  const operations: Operation[] = [];
  const now = new Date();
  const write = (productId: string, date: Date, amount: number, rest: Partial<Operation>) => {
    const { currency } = products.find(({ id }) => id === productId)!;
    operations.push({
      id: `${seed}${String(operations.length).padStart(5, '0')}`,
      date,
      productId,
      amount,
      rubles: convert(amount, currency, 'RUB'),
      currency,
      details: '',
      category: 'Покупки',
      type: 'card_operation',
      ...rest,
    });
  };

  for (let back = 12; back >= 0; back--) {
    const days = new Date(now.getFullYear(), now.getMonth() - back + 1, 0).getDate();
    const at = (day: number, hour: number) =>
      new Date(now.getFullYear(), now.getMonth() - back, Math.min(day, days), hour, Math.floor(random() * 60));
    const from = operations.length;
    for (const { day, amount, ...rest } of monthly)
      write(main, at(day, 10), amount * 100, { ...rest, type: 'transfer' });
    for (const { from, to, often, details, ...rest } of habits) {
      const times = Math.floor(often) + (random() < often % 1 ? 1 : 0);
      for (let time = 0; time < times; time++) {
        const kopecks = from === to || rest.category === 'Снятие наличных' ? 0 : Math.floor(random() * 100);
        const rubles = Math.round(from + (to - from) * random() ** 2);
        const amount = rest.category === 'Снятие наличных' ? Math.round(rubles / 500) * 500 : rubles;
        const date = at(1 + Math.floor(random() * days), 8 + Math.floor(random() * 14));
        write(main, date, -(amount * 100 + kopecks), { ...rest, details: details ?? `Оплата: ${rest.partner}` });
      }
    }
    const left = operations.slice(from).reduce((sum, { amount }) => sum + amount, 0);
    if (left > 0) {
      const transfer = { details: 'Перевод между своими счетами', category: 'Переводы', type: 'doc_pay_selffree' };
      const date = at(days, 22);
      write(main, date, -left, { ...transfer, subcategory: 'Себе' });
      write(savings, date, left, { ...transfer, subcategory: 'Себе' });
    }
  }
  return operations.filter(({ date }) => date < now).sort((one, other) => other.date.getTime() - one.date.getTime());
}

/** What was on the account at that moment. */
export function balanceAt(
  { products, operations }: Pick<Customer, 'products' | 'operations'>,
  number: string,
  date: Date,
) {
  const ids = products.filter((product) => product.number === number).map(({ id }) => id);
  const since = operations.filter((operation) => ids.includes(operation.productId) && operation.date >= date);
  const today = kopecks(products.find(({ id }) => id === ids[0])?.balance);
  return since.reduce((balance, { amount }) => balance - amount, today);
}
