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
        const { productType, balance, creditInformation } = customer.product(corrAccId);
        if (productType !== 'credit') throw new Refusal('Кредит не найден');
        // The last payment is the debt with its interest.
        const most = Math.max(kopecks(balance), kopecks(creditInformation?.nextPaymentAmount));
        if (kopecks(exchangeAmount) > most) throw new Refusal('Сумма больше остатка долга');
      },
    },
    execute: ({ id, docType, body }, customer) => {
      const { accId, corrAccId, exchangeAmount } = body as CreditPayment;
      const amount = kopecks(exchangeAmount);
      customer.spend(accId, amount, {
        details: 'Погашение кредита',
        category: 'Банковские услуги',
        subcategory: 'Кредиты',
        document: { id, docType },
      });
      customer.repay(corrAccId, amount);
    },
    record: ({ body }) => {
      const amount = decimal(kopecks(body.exchangeAmount));
      return { amount, creditAmountRepayment: amount };
    },
  });
};
