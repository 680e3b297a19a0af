import type { Area } from '../core/area.ts';
import type { Customer, Product } from '../core/customer.ts';
import { isoDay, withPoints } from '../core/days.ts';
import { agreement } from '../core/lists.ts';
import { decimal, kopecks, percent, priced } from '../core/money.ts';
import { makers } from '../core/products.ts';
import { pageOf } from '../core/site.ts';
import { schedule, type Payment, type Terms } from '../core/credit.ts';

const path = 'rest/personal/kalvord/request_for_cash_loan';
const cashLoan = 'request_for_cash_loan';

const mainCard = ({ products }: Customer): Product => products.find(({ productType }) => productType === 'card')!;

const terms: Terms = { amount: 300_000_00, percent: 16.9, months: 24, paid: 0, day: 20 };

/** What the bank has prepared for the customer to sign. */
function prepared(customer: Customer): object {
  const { number, bankingInformation } = mainCard(customer);
  const pays = schedule(terms).planPays;
  return {
    creditAmount: '300000.00',
    creditCurrIso: 'RUR',
    creditPercent: '16.9',
    paysCount: String(pays.length),
    pays: pays.map(({ payDate, amount }) => ({ payDate, amount })),
    contractEndDate: pays.at(-1)?.payDate,
    accNumber: number,
    branchName: bankingInformation?.name,
    bic: bankingInformation?.bic,
    correspondentAccount: bankingInformation?.correspondentAccount,
    fullname: bankingInformation?.payee,
  };
}

/** The same in the details of the order and of the credit. */
const contractOf = ({ id, created }: { id: string; created: Date }) => ({
  contractNum: `КН-${id}`,
  contractDate: isoDay(created),
});

/** The cash loan. */
export const loans: Area = (bank) => {
  bank.document(cashLoan, {
    name: 'Кредит наличными',
    module: 'kalvord',
    execute: ({ id, docType, body, created }, customer) => {
      const document = { id, docType };
      const card = mainCard(customer);
      customer.receive(card.id, kopecks(body.creditAmount), { details: 'Выдача кредита', document });
      const info = 'Кредит наличными';
      const credit = makers(customer.person).credit({ id: `${id}1`, last: id.slice(-4), info, terms, from: card });
      // The app finds the signed contract by this id.
      Object.assign(credit.creditInformation!, contractOf({ id, created }), { idCashLoan: id });
      customer.credits.set(credit.id, terms);
      customer.products.push(credit);
    },
    print: ({ body }) => [
      [
        ['Сумма кредита', priced(kopecks(body.creditAmount))],
        ['Ставка', `${percent(body.creditPercent)} годовых`],
        ['Срок', `до ${withPoints(body.contractEndDate)}`],
      ],
      [
        ['Дата платежа', 'Сумма'],
        ...body.pays.map(({ payDate, amount }: Payment) => [withPoints(payDate), priced(kopecks(amount))]),
      ],
    ],
    model: 'cashLoanDocumentKalvord',
    display: ({ id, created, body }) => ({
      ...contractOf({ id, created }),
      creditFullCost: decimal(body.pays.reduce((sum: number, { amount }: Payment) => sum + kopecks(amount), 0)),
      creditFullCostInPercent: body.creditPercent,
    }),
  });
  const second = bank.customers.find(({ login }) => login === 'second');
  if (second) bank.receive('9301', cashLoan, second, prepared(second));

  bank.get(path, ({ customer }) => {
    const waiting = bank.documents(customer, cashLoan).find(({ status }) => status === 'wait_confirm');
    return waiting ? { ...waiting.body, id: waiting.id, docModule: 'kalvord', docType: cashLoan } : {};
  });
  bank.get(`${path}/info/setup`, () => ({
    docSettings: bank.docSettings({
      VIEW_URL_TO_GENERAL_CONDITIONS: '1',
      URL_TO_GENERAL_CONDITIONS: pageOf('Общие условия кредита'),
      TEXT_COOLING_PERIOD: 'Отказаться от кредита без процентов можно в течение 14 дней.',
      ...agreement('Согласен с условиями кредитного договора', 'Условия кредитного договора'),
    }),
  }));
};
