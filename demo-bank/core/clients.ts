import { payees, type Payee } from '../data/payees.ts';
import { unmasked } from '../data/numbers.ts';
import type { Customer, Entry } from './customer.ts';
import { fullName } from './products.ts';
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

/** The customer of the app who has that account, and his product on it. */
export function ownerOf(customers: readonly Customer[], account?: string) {
  for (const customer of customers) {
    const product = customer.payers().find(({ number }) => number === account);
    if (product) return { customer, product };
  }
  return undefined;
}

/** Puts money on an account of this bank, in its currency. Only the customers of the app have one to fill. */
export function deliver(
  customers: readonly Customer[],
  account: string | undefined,
  amount: number,
  currency: string,
  entry: Entry,
): void {
  const to = ownerOf(customers, account);
  to?.customer.receive(to.product.id, convert(amount, currency, to.product.currency), entry);
}
