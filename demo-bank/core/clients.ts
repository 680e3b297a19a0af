import { payees, type Payee } from '../data/payees.ts';
import { unmasked } from '../data/numbers.ts';
import type { Customer } from './customer.ts';
import { fullName } from './products.ts';

/** Everybody who has an account here, the customers of the app included. */
export const clientsOf = (customers: readonly Customer[]): Payee[] => [
  ...payees,
  ...customers.flatMap(({ person, products }) =>
    products
      .filter(({ productType }) => productType === 'card' || productType === 'account')
      .map(({ number, cardNumber }): Payee => ({
        kind: 'fl',
        name: fullName(person),
        inn: person.inn,
        account: number,
        card: cardNumber && unmasked(cardNumber),
        phone: person.phone,
      })),
  ),
];
