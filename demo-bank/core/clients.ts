import { payees, type Payee } from '../data/payees.ts';
import { unmasked } from '../data/numbers.ts';
import type { Customer, Entry } from './customer.ts';
import { fullName, shortName } from './products.ts';
import { convert } from './rates.ts';

/** Everybody who can be paid here, the customers of the app included. */
export const clientsOf = (customers: readonly Customer[]): Payee[] => [
  ...payees,
  ...customers.flatMap((customer) =>
    customer.payers().map(({ number, cardNumber }): Payee => ({
      kind: 'fl',
      name: fullName(customer.person),
      inn: customer.person.inn,
      account: number,
      card: cardNumber && unmasked(cardNumber),
      phone: customer.person.phone,
    })),
  ),
];

/**
 * Pays somebody, and tells which customer of the app has got the money, in the currency of his account. What goes to
 * one's own account is neither spent nor earned.
 */
export function send(
  customers: readonly Customer[],
  from: Customer,
  { accId, amount, account }: { accId: string; amount: number; account?: string },
  entry: Entry,
  incoming?: Entry['document'],
) {
  const to = customers
    .flatMap((customer) => customer.payers().map((product) => ({ customer, product })))
    .find(({ product }) => product.number === account);
  const heading = to?.customer === from && { subcategory: 'Себе' };
  const { currency } = from.product(accId);
  from.spend(accId, amount, { ...entry, ...heading });
  to?.customer.receive(to.product.id, convert(amount, currency, to.product.currency), {
    details: entry.details,
    partner: shortName(fullName(from.person)),
    document: incoming,
    ...heading,
  });
  return to;
}
