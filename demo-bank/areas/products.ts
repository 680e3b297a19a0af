import type { Area } from '../core/area.ts';
import { grouped } from '../core/lists.ts';

/** The list of products and what the app reads about one. */
export const products: Area = (bank) => {
  bank.get('rest/personal/product', ({ customer }) => grouped(customer.products));
};
