import type { Product } from './customer.ts';
import { pageOf } from './site.ts';

/** As the bank's lists come: one record without its list, none not at all. The app has to take all three. */
export const some = <T>(records: readonly T[]): readonly T[] | T | undefined =>
  records.length > 1 ? records : records[0];

/** The rules below a form, as its settings tell them. Without a text they are off, but can be turned on. */
export const agreement = (text?: string, rules = 'Правила банка'): Record<string, string> => ({
  'AGREE_RULES/ENABLED': text ? '1' : '0',
  'AGREE_RULES/TEXT': text ?? 'Согласен с правилами банка',
  'AGREE_RULES/URL': pageOf(rules),
});

/** Products as all answers group them: {cards, accounts, deposits, credits}. */
export const grouped = (products: readonly Product[]): Record<string, unknown> =>
  Object.fromEntries(
    ['card', 'account', 'deposit', 'credit'].map((type) => [
      `${type}s`,
      some(products.filter(({ productType }) => productType === type)),
    ]),
  );
