import { Refusal, type Area } from '../core/area.ts';
import { clientsOf, send } from '../core/clients.ts';
import type { Customer } from '../core/customer.ts';
import { agreement, grouped, some } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { quote, rates } from '../core/rates.ts';
import { beneficiaries, countries } from '../data/abroad.ts';

interface Transfer {
  accId: string;
  corrDirection: number;
  corrFullname: string;
  description: string;
  payAmount?: string;
  /** The transfer has a currency of its own. */
  isMultiCurr?: boolean;
  amount?: string;
  currCode?: string;
  /** The customer's own rate; by default the bank's. */
  currRate?: string;
  corrAccNumber?: string;
  corrCardNumber?: string;
}

/** What leaves the account, exactly as the form has told it. */
function debited(customer: Customer, { accId, payAmount, isMultiCurr, amount, currCode = '', currRate }: Transfer) {
  if (!isMultiCurr) return kopecks(payAmount);
  if (currRate) return Math.round(kopecks(amount) * Number(currRate));
  return quote(currCode, customer.product(accId).currency, currCode, kopecks(amount)).amount;
}

/** Transfers in other currencies. */
export const transfersAbroad: Area = (bank) => {
  /** Who gets a transfer within the bank. */
  const payee = ({ corrAccNumber, corrCardNumber }: Transfer) =>
    clientsOf(bank.customers).find(({ account, card }) =>
      corrCardNumber ? card === corrCardNumber : account === corrAccNumber,
    );
  const checkPayee = (transfer: Transfer): void => {
    if (transfer.corrDirection === 1) return;
    if (!transfer.corrAccNumber && !transfer.corrCardNumber) throw new Refusal('Укажите счёт получателя');
    if (!payee(transfer)) throw new Refusal('Получатель не найден');
  };

  bank.document('doc_pay_transfer_curr', {
    name: 'Перевод в иностранной валюте',
    order: {
      path: 'rest/personal/kelvard/document/create/pay_transfer_curr',
      form: ({ customer }) => ({
        accIdProducts: grouped(customer.payers()),
        docSettings: bank.docSettings({
          COMMISSION_FROM_ACCOUNT: '0',
          'ACCOUNT_CHARGES/ACCOUNT_SWITCH': '1',
          'ACCOUNT_CHARGES/CARD_SWITCH': '1',
          'ACCOUNT_CHARGES/DEPOSIT_SWITCH': '0',
          WITH_MULTI_CURR: '1',
          ...agreement('Согласен с условиями валютных переводов'),
        }),
      }),
      check: (transfer: Transfer, customer) => {
        checkPayee(transfer);
        const amount = debited(customer, transfer);
        if (!amount) throw new Refusal('Укажите сумму перевода');
        if (customer.balance(transfer.accId) < amount) throw new Refusal('Недостаточно средств');
      },
    },
    execute: ({ id, docType, body }, customer) => {
      const { accId, description: details, corrFullname: partner } = body as Transfer;
      const payment = { accId, amount: debited(customer, body), account: payee(body)?.account };
      send(bank.customers, customer, payment, { details, partner, document: { id, docType } });
    },
    record: ({ customer, body }) => ({ payAmount: decimal(debited(customer, body)) }),
    model: 'payTransferCurrDocument',
    display: ({ customer, body }) => ({
      amount: body.amount ?? decimal(debited(customer, body)),
      currCodeIso:
        Object.keys(rates).find((name) => rates[name].code === body.currCode) ?? customer.product(body.accId).currency,
      commissionAmount: '0.00',
    }),
  });

  bank.service('cur_rko_corr_accounts', () => some(Object.values(rates).map(({ code }) => ({ curr_code: code }))));
  bank.service('cur_rko_commissiontype', () => [
    { code: 'OUR', description: 'все комиссии за счёт отправителя' },
    { code: 'SHA', description: 'комиссии делят отправитель и получатель' },
    { code: 'BEN', description: 'все комиссии за счёт получателя' },
  ]);
  bank.service('country', () => countries);
  bank.get('rest/personal/document/visual/list', ({ customer, query }) => {
    if (query['doc_type'] !== 'beneficiary') throw new Refusal('Нет такого списка документов');
    return { beneficiaryDicElement: some(beneficiaries[customer.login] ?? []) };
  });
};
