import { Refusal, type Area } from '../core/area.ts';
import type { Customer, Product } from '../core/customer.ts';
import { day, withPoints } from '../core/days.ts';
import { grouped, some } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { unmasked } from '../data/numbers.ts';
import { tariffs } from '../data/tariffs.ts';

/** What was bought with the card since the first of the month, in kopecks. */
function purchases({ operations }: Customer, { id }: Product): number {
  const since = new Date();
  since.setDate(1);
  since.setHours(0, 0, 0, 0);
  return operations
    .filter(({ productId, date, amount }) => productId === id && date >= since && amount < 0)
    .reduce((sum, { amount }) => sum - amount, 0);
}

function debts({ limit, balance, creditInformation }: Product): object {
  const debt = Math.max(0, kopecks(limit) - kopecks(balance));
  const interest = Math.round(debt * 0.02);
  return {
    creditLimit: limit,
    totalDebt: decimal(debt),
    actualPrincipalDebt: decimal(debt - interest),
    actualInterest: decimal(interest),
    gracePeriodDate: withPoints(day(40)),
    ...(creditInformation?.nextPaymentAmount && {
      compPayment: creditInformation.nextPaymentAmount,
      compPaymentDate: withPoints(creditInformation.nextPayDate),
    }),
  };
}

/** The list of products and what the app reads about one. */
export const products: Area = (bank) => {
  bank.get('rest/personal/product', ({ customer }) => grouped(customer.products));
  for (const kind of ['account', 'card']) {
    bank.get(`rest/personal/${kind}`, ({ customer }) => ({
      [kind]: some(customer.products.filter(({ productType }) => productType === kind)),
    }));
  }

  bank.put('rest/personal/product/change_alias', ({ customer, body }) => {
    const { id, alias } = body();
    if (alias.length > 50) return { error: 'Слишком длинное название' };
    customer.product(id).alias = alias;
    return {};
  });

  bank.get('rest/personal/product/tariff', ({ customer, query }) =>
    some(tariffs[customer.product(query['accId']).productType] ?? []),
  );

  bank.get('rest/personal/kalvord/additional_card_info', ({ customer, query }) => {
    const card = customer.product(query['card_id']);
    const today = day(0);
    return {
      currentPeriod: `${withPoints(`${today.slice(0, 8)}01`)} – ${withPoints(today)}`,
      prevAmountPrc: '0.00',
      purchaseTrans: decimal(purchases(customer, card)),
      minAccRest: '0.00',
      ...(card.vid === '5' && { creditCardInfo: debts(card) }),
    };
  });

  bank.get('rest/personal/virtual_cards/card/cvv', ({ customer, query }) => {
    const { id, cardNumber, endDate = '' } = customer.product(query['card_owner_id']);
    if (!cardNumber) throw new Refusal('Это не карта');
    const [year, month] = endDate.split('-');
    return {
      cardNumber: unmasked(cardNumber),
      expiryDate: `${year.slice(2)}${month}`,
      cvv: String((Number(id) * 7) % 1000).padStart(3, '0'),
    };
  });
};
