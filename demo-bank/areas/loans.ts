import type { Area } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { schedule } from '../data/credit.ts';

/** The cash loan that waits for the customer's signature. */
function cashLoan({ login, products, person }: Customer): object {
  const main = products.find(({ productType }) => productType === 'card');
  if (login !== 'second' || !main) return {};
  const pays = schedule({ amount: 300_000_00, percent: 16.9, months: 24, paid: 0, day: 20 }).planPays;
  const { name, bic, correspondentAccount } = main.bankingInformation ?? {};
  return {
    id: '9301',
    docModule: 'kalvord',
    docType: 'request_for_cash_loan',
    creditAmount: '300000.00',
    creditCurrIso: 'RUR',
    creditPercent: '16.9',
    paysCount: String(pays.length),
    pays: pays.map(({ payDate, amount }) => ({ payDate, amount })),
    contractEndDate: pays.at(-1)?.payDate,
    accNumber: main.number,
    branchName: name,
    bic,
    correspondentAccount,
    fullname: `${person.surname} ${person.firstname} ${person.patronymic}`,
  };
}

/** Credits, the cash loan, new products. */
export const loans: Area = (bank) => {
  bank.get('rest/personal/kalvord/request_for_cash_loan', ({ customer }) => cashLoan(customer));
};
