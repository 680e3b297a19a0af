import { past } from '../core/days.ts';
import type { Operation } from '../core/customer.ts';

/** What the spending statistics tell beside the movements of money: "0" done, "1" on its way, "2" refused. */
export interface Spending extends Omit<Operation, 'number'> {
  status?: '0' | '1' | '2';
  /** Told from its document alone: it has moved no money, and has no direction yet. */
  unmoved?: true;
}

/** How the bank paints a category; the app paints the others. */
export const looks: Readonly<Partial<Record<string, { color?: string; imageRef?: string }>>> = {
  Продукты: { color: '#22a053' },
  'Рестораны, кафе, бары': { color: '#6a51c7' },
  'Отдых и путешествия': { imageRef: 'categories/2eb9ff' },
  'Кинотеатр «Заря»': { imageRef: 'partners/d13076' },
  'Такси «Белая ночь»': { color: '#2eb9ff' },
};

const bought = (id: string, ago: number, at: string, rest: Partial<Spending>): Spending => ({
  id,
  date: past(ago, at),
  productId: '1001',
  category: 'Покупки',
  subcategory: 'Интернет-магазины',
  details: `Оплата: ${rest.partner}`,
  type: 'card_operation',
  amount: 0,
  rubles: rest.amount ?? 0,
  currency: 'RUR',
  ...rest,
});

/** Payments that have moved no money yet, or never will, and one abroad with its commission in rubles. */
export const spendingOf = (login: string): Spending[] => {
  if (login !== 'demo') return [];
  const abroad = { partner: 'Nordlys Books', document: { id: '990003', docType: 'card_operation' } };
  return [
    bought('s1', 0, '00:10', { partner: 'Интернет-магазин «Сорока»', amount: -2_490_00, status: '1' }),
    bought('s2', 1, '20:15', {
      partner: 'Ресторан «Пристань»',
      amount: -7_300_00,
      status: '2',
      category: 'Рестораны, кафе, бары',
      subcategory: 'Рестораны',
    }),
    bought('s3', 3, '13:40', { ...abroad, productId: '1012', amount: -24_00, rubles: -2_160_00, currency: 'USD' }),
    bought('s4', 3, '13:40', {
      ...abroad,
      amount: -65_00,
      type: 'card_operation_commission',
      category: 'Комиссия банка',
      subcategory: 'Комиссия за операции',
    }),
  ];
};
