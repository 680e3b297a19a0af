import type { Customer, Operation, Product } from '../core/customer.ts';
import { kopecks } from '../core/money.ts';
import { convert } from '../core/rates.ts';
import { habits, type Habit } from './habits.ts';

/** What comes and goes on fixed days of each month. Amounts in whole kopecks. */
export interface Monthly {
  day: number;
  amount: number;
  category: string;
  subcategory: string;
  partner: string;
  details: string;
}

/** How a customer lives from one of his products. */
export interface Life {
  product: string;
  monthly?: readonly Monthly[];
  /** The headings he spends this money under; all of them without it. */
  spends?: readonly string[];
  /** The product from which, on the first of the month, comes what is then spent… */
  from?: string;
  /** …or to which goes what is left on the last. */
  to?: string;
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
export function history(products: readonly Product[], lives: readonly Life[]): Operation[] {
  const operations: Operation[] = [];
  const now = new Date();

  const write = (productId: string, date: Date, amount: number, rest: Partial<Operation>) => {
    const { currency, number } = products.find(({ id }) => id === productId)!;
    const id = `${productId}${String(operations.length).padStart(5, '0')}`;
    const rubles = convert(amount, currency, 'RUB');
    const operation = {
      id,
      date,
      productId,
      number,
      amount,
      rubles,
      currency,
      details: '',
      category: '',
      type: 'card_operation',
    };
    operations.push({ ...operation, ...rest });
  };

  for (const { id, productType, beginDate, balance } of products) {
    if (productType !== 'deposit') continue;
    const entry = { details: 'Открытие вклада', category: 'Переводы', subcategory: 'Вклады', type: 'transfer' };
    write(id, new Date(`${beginDate}T11:15`), kopecks(balance), entry);
  }
  for (const { product, monthly = [], spends, from, to } of lives) {
    const random = sequence(Number(product));
    const own = habits.filter(({ category }) => !spends || spends.includes(category));
    for (let back = 12; back >= 0; back--) {
      const month = now.getMonth() - back;
      const days = new Date(now.getFullYear(), month + 1, 0).getDate();
      const at = (day: number, hour: number) =>
        new Date(now.getFullYear(), month, day, hour, Math.floor(random() * 60));
      const first = operations.length;
      for (const { day, amount, ...rest } of monthly)
        write(product, at(day, 10), amount, { ...rest, type: 'transfer' });
      for (const habit of own) {
        const times = Math.floor(habit.often) + (random() < habit.often % 1 ? 1 : 0);
        for (let time = 0; time < times; time++) {
          const date = at(1 + Math.floor(random() * days), 8 + Math.floor(random() * 14));
          const { category, subcategory, partner, place } = habit;
          const details = `Оплата: ${partner}`;
          write(product, date, -price(habit, random), { category, subcategory, partner, place, details });
        }
      }
      const left = operations.slice(first).reduce((sum, { amount }) => sum + amount, 0);
      const moved = Math.floor(Math.abs(left) / 500_00) * 500_00;
      if (!moved || left > 0 !== Boolean(to)) continue;
      const transfer = {
        details: 'Перевод между своими счетами',
        category: 'Переводы',
        subcategory: 'Себе',
        type: 'doc_pay_selffree',
      };
      const date = to ? at(days, 22) : at(1, 7);
      write(product, date, left > 0 ? -moved : moved, transfer);
      write((to ?? from)!, date, left > 0 ? moved : -moved, transfer);
    }
  }
  return operations.filter(({ date }) => date < now).sort((one, other) => other.date.getTime() - one.date.getTime());
}

/** Small sums are more frequent than big ones; a machine gives no coins. */
function price({ from, to, category }: Habit, random: () => number): number {
  const rubles = Math.round(from + (to - from) * random() ** 2);
  if (category === 'Снятие наличных') return Math.round(rubles / 500) * 500_00;
  return rubles * 100 + (from === to ? 0 : Math.floor(random() * 100));
}

/** What was on the account at that moment, in kopecks. */
export function balanceAt(
  { products, operations }: Pick<Customer, 'products' | 'operations'>,
  number: string,
  date: Date,
) {
  const since = operations.filter((operation) => operation.number === number && operation.date >= date);
  const today = kopecks(products.find((product) => product.number === number)?.balance);
  return since.reduce((balance, { amount }) => balance - amount, today);
}
