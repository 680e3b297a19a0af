import type { Product } from './customer.ts';

/** As the bank's lists come: one record without its list, none not at all. The app has to take all three. */
export const some = <T>(records: readonly T[]): readonly T[] | T | undefined =>
  records.length > 1 ? records : records[0];

/** Products as all answers group them: {cards, accounts, deposits, credits}. */
export const grouped = (products: readonly Product[]): Record<string, unknown> =>
  Object.fromEntries(
    ['card', 'account', 'deposit', 'credit'].map((type) => [
      `${type}s`,
      some(products.filter(({ productType }) => productType === type)),
    ]),
  );
