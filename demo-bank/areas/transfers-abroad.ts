import { Refusal, type Area } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { agreement, grouped, some } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { convert, quote, rates } from '../core/rates.ts';
import { unmasked } from '../data/numbers.ts';
import { payees } from '../data/payees.ts';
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
  /** A customer of the app, who gets the money at once. */
  const payee = ({ corrAccNumber, corrCardNumber }: Transfer) => {
    for (const customer of bank.customers) {
      const product = customer
        .payers()
        .find(({ number, cardNumber }) =>
          corrCardNumber ? cardNumber && unmasked(cardNumber) === corrCardNumber : number === corrAccNumber,
        );
      if (product) return { customer, product };
    }
    return undefined;
  };

  /** Within the bank the money needs a client to go to. */
  const checkPayee = (transfer: Transfer): void => {
    const { corrDirection, corrAccNumber, corrCardNumber } = transfer;
    if (corrDirection === 1) return;
    const number = corrCardNumber ?? corrAccNumber;
    if (!number) throw new Refusal('Укажите счёт получателя');
    const isKnown = payee(transfer) || payees.some(({ account, card }) => [account, card].includes(number));
    if (!isKnown) throw new Refusal('Получатель не найден');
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
      const amount = debited(customer, body);
      const entry = { details: body.description, document: { id, docType } };
      customer.spend(body.accId, amount, { ...entry, partner: body.corrFullname });
      const found = payee(body);
      if (!found) return;
      const { currency } = customer.product(body.accId);
      found.customer.receive(found.product.id, convert(amount, currency, found.product.currency), entry);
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
