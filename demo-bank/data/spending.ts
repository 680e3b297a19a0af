import { past } from '../core/days.ts';
import type { Operation } from '../core/customer.ts';

/** What the spending statistics tell beside the movements of money: "0" done, "1" on its way, "2" refused. */
export interface Spending extends Omit<Operation, 'number'> {
  status?: '0' | '1' | '2';
  /** Told from its document alone: it has moved no money, and has no direction yet. */
  unmoved?: true;
}

/** Categories and payees with a picture of their own. */
export const pictures: Readonly<Partial<Record<string, string>>> = {
  'Отдых и путешествия': 'categories/2eb9ff',
  'Кинотеатр «Заря»': 'partners/d13076',
};

const colours = [
  ...['#22a053', '#6a51c7', '#e8722c', '#2a8fd6', '#d13076', '#8a6d3b', '#128a96'],
  ...['#c0392b', '#5587a2', '#7a9a1f', '#a04fc0', '#b07d10', '#34495e'],
];

/** Gives each name the next colour, and the same one ever after: otherwise the app paints it anew at each look. */
export function painter(): (name: string) => string {
  const names: string[] = [];
  return (name) => {
    if (!names.includes(name)) names.push(name);
    return colours[names.indexOf(name) % colours.length];
  };
}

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
