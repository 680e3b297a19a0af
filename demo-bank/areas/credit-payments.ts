import { Refusal, type Area } from '../core/area.ts';
import { agreement, grouped } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';

interface CreditPayment {
  accId: string;
  corrAccId: string;
  exchangeAmount: string;
}

/** Paying off a credit. */
export const creditPayments: Area = (bank) => {
  bank.document('doc_pay_credit', {
    name: 'Погашение кредита',
    order: {
      path: 'rest/personal/document/create/doc_pay_credit',
      form: ({ customer }) => ({
        accIdProducts: grouped(customer.payers('RUR')),
        docSettings: bank.docSettings(agreement()),
      }),
      // Whether the money suffices turns out only when it moves.
      check: ({ accId, corrAccId, exchangeAmount }: CreditPayment, customer) => {
        customer.product(accId);
        if (customer.product(corrAccId).productType !== 'credit') throw new Refusal('Кредит не найден');
        if (kopecks(exchangeAmount) > customer.balance(corrAccId)) throw new Refusal('Сумма больше остатка долга');
      },
    },
    execute: ({ id, docType, body }, customer) => {
      const { accId, corrAccId, exchangeAmount } = body as CreditPayment;
      const entry = { details: 'Погашение кредита', subcategory: 'Кредиты', document: { id, docType } };
      customer.spend(accId, kopecks(exchangeAmount), entry);
      customer.receive(corrAccId, kopecks(exchangeAmount), entry);
      const credit = customer.product(corrAccId);
      credit.creditInformation = { ...credit.creditInformation, outstandingAmountAll: credit.balance };
    },
    record: ({ body }) => ({ creditAmountRepayment: decimal(kopecks(body.exchangeAmount)) }),
  });
};
