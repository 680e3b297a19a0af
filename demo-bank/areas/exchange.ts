import { Refusal, type Area } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { agreement, grouped } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { quote, rates } from '../core/rates.ts';

interface Exchange {
  accId: string;
  corrAccId: string;
  exchangeAmount: string;
  /** The currency of the amount: that of one of the two accounts. */
  currCode: string;
}

function sums(customer: Customer, { accId, corrAccId, exchangeAmount, currCode }: Exchange) {
  const [from, to] = [customer.product(accId), customer.product(corrAccId)];
  const given = kopecks(exchangeAmount);
  const { amount, currency } = quote(from.currency, to.currency, currCode, given);
  const [debit, credit] = currency === to.currency ? [given, amount] : [amount, given];
  return { from, to, debit, credit };
}

const rate = (currIso: string, currCode: string, code: 'get' | 'put' | 'cbrf', currRate: string, units = 1) => ({
  ...{ currIso, currCode, currRate },
  currScale: String(units),
  rateType: { code },
});

/** Exchange rates and the exchange between own accounts. */
export const exchange: Area = (bank) => {
  bank.get('rest/public/currency_rate', () => ({
    currencyRates: [
      // Incomplete rates: złoty has only a selling rate, the Belarusian ruble only the central bank's.
      rate('PLN', '985', 'put', '21.40'),
      rate('BYN', '933', 'cbrf', '24.1175'),
      ...Object.entries(rates)
        .reverse()
        .flatMap(([name, { code, buy, sell, official, units = 1 }]) => [
          rate(name, code, 'cbrf', (official * units).toFixed(4), units),
          rate(name, code, 'get', (buy * units).toFixed(2), units),
          rate(name, code, 'put', (sell * units).toFixed(2), units),
        ]),
    ],
  }));

  bank.document('doc_pay_selfconv', {
    name: 'Обмен валюты',
    order: {
      path: 'rest/personal/document/create/selfconv',
      form: ({ customer }) => ({
        accIdProducts: grouped(customer.payers()),
        corrAccIdProducts: grouped(customer.payers()),
        docSettings: bank.docSettings(agreement('Согласен с условиями обмена валюты')),
      }),
      check: (order: Exchange, customer) => {
        const { from, to, debit } = sums(customer, order);
        if (from.currency === to.currency) throw new Refusal('Выберите счета в разных валютах');
        if (customer.balance(from.id) < debit) throw new Refusal('Недостаточно средств');
      },
    },
    execute: ({ id, docType, body }, customer) => {
      const { from, to, debit, credit } = sums(customer, body);
      const entry = { details: 'Обмен валюты', subcategory: 'Себе', document: { id, docType } };
      customer.spend(from.id, debit, entry);
      customer.receive(to.id, credit, entry);
    },
    record: ({ customer, body }) => {
      const { from, debit, credit } = sums(customer, body);
      return { accCurr: from.currencyCode, payAmount: decimal(debit), amount: decimal(credit) };
    },
  });
};
