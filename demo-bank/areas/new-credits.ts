import { Refusal, type Area } from '../core/area.ts';
import type { Customer, Product } from '../core/customer.ts';
import { day } from '../core/days.ts';
import { agreement, some } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { creditPurposes, creditTypes } from '../data/credit-types.ts';

const path = 'rest/personal/request/process/repayment_credit';

function credit(customer: Customer, id: string): Product {
  const product = customer.product(id);
  if (product.productType !== 'credit') throw new Refusal('Это не кредит');
  return product;
}

/** The debt of a credit with one month's interest. */
const wholeDebt = ({ credits }: Customer, { id, balance }: Product): string =>
  decimal(kopecks(balance) * (1 + credits.get(id)!.percent / 1200));

/** Asking for a credit, and paying it off early. */
export const newCredits: Area = (bank) => {
  bank.service('credit_type', ({ customer }) => customer && some(creditTypes));
  bank.get('rest/public/cust/dictionary/credit_purpose', () => ({ data: creditPurposes }));
  bank.document('open_credit', {
    name: 'Заявка на кредит',
    order: {
      path: 'rest/personal/open_credit',
      form: () => ({
        docSettings: bank.docSettings(
          agreement('Согласен на обработку персональных данных', 'Обработка персональных данных'),
        ),
      }),
      check: ({ progId }: { progId: string }) => {
        if (!creditTypes.some(({ id }) => id === progId)) throw new Refusal('Кредит больше не выдаётся');
      },
    },
  });

  bank.get('rest/personal/credit', ({ customer }) => ({
    credit: some(customer.products.filter(({ productType }) => productType === 'credit')),
  }));
  bank.post(`${path}/repayment_date`, ({ customer, body }) => {
    const product = credit(customer, body()['corrAccId']);
    return { repaymentDate: product.creditInformation?.nextPayDate, repaymentAmountFull: wholeDebt(customer, product) };
  });
  // The money moves at the end of the chosen day, which never comes here.
  bank.document('request_repayment_credit', {
    name: 'Досрочное погашение кредита',
    model: 'repaymentCreditDocument',
    order: {
      path,
      form: () => ({
        docSettings: bank.docSettings({
          CALCULATE_FULL_AMOUNT: '2',
          ...agreement('Согласен с условиями досрочного погашения'),
        }),
      }),
      check: ({ corrAccId, repaymentDate, draft }, customer) => {
        credit(customer, corrAccId);
        if (!draft && (!repaymentDate || repaymentDate < day(0))) throw new Refusal('Неверная дата погашения');
      },
    },
    record: ({ customer, body }) => ({
      amount: body.repaymentAmount,
      accNumber: credit(customer, body.corrAccId).creditInformation?.repaymentAccount,
    }),
  });
};
