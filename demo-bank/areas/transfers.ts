import { Refusal, type Area } from '../core/area.ts';
import { agreement, grouped } from '../core/lists.ts';
import { kopecks } from '../core/money.ts';
import { bank as own } from '../data/bank.ts';
import { banks } from '../data/banks.ts';
import { unmasked } from '../data/numbers.ts';

interface Transfer {
  accId: string;
  amount: string;
  /** 1: to another bank; the others stay in this one. */
  corrDirection: string | number;
  corrType: string;
  corrAccNumber?: string;
  corrCardNumber?: string;
  corrFullname?: string;
  description?: string;
}

const people = ['FL', 'IP', 'UL'];

/** Half a per cent to another bank, 30 to 1500 rubles. Nothing within the bank, and nothing to the budget. */
const fee = ({ amount, corrDirection, corrType }: Transfer): number =>
  Number(corrDirection) === 1 && people.includes(corrType)
    ? Math.min(1500_00, Math.max(30_00, Math.round(kopecks(amount) * 0.005)))
    : 0;

/** Ruble transfers to people, organisations and the budget. */
export const transfers: Area = (bank) => {
  /** A customer of the app, who gets the money at once. */
  const payee = ({ corrAccNumber, corrCardNumber }: Transfer) => {
    for (const customer of bank.customers) {
      const product = customer
        .payers('RUR')
        .find(({ number, cardNumber }) =>
          corrCardNumber ? cardNumber && unmasked(cardNumber) === corrCardNumber : number === corrAccNumber,
        );
      if (product) return { customer, product };
    }
    return undefined;
  };

  bank.document('doc_pay_transfer_rur', {
    name: 'Перевод в рублях',
    order: {
      path: 'rest/personal/document/create/pay_transfer_rur',
      form: ({ customer }) => ({
        accIdProducts: grouped(customer.payers('RUR')),
        docSettings: bank.docSettings({
          SHOW_PHONE_DIRECTION: '1',
          'AMOUNT_NUMBER/MIN_VALUE': '1',
          'AMOUNT_NUMBER/MAX_VALUE': '1000000',
          ...agreement(),
        }),
      }),
      fee,
      check: (transfer: Transfer, customer) => {
        if (customer.balance(transfer.accId) < kopecks(transfer.amount) + fee(transfer)) {
          throw new Refusal('Недостаточно средств');
        }
      },
    },
    execute: ({ id, docType, body }, customer) => {
      const [amount, document] = [kopecks(body.amount), { id, docType }];
      const details = body.description || 'Перевод в рублях';
      customer.spend(body.accId, amount, { details, partner: body.corrFullname, commission: fee(body), document });
      const found = payee(body);
      found?.customer.receive(found.product.id, amount, { details, document });
    },
    model: 'payTransferRurDocument',
    display: ({ body }) => ({
      corrFullname:
        body.corrFullname ?? [body.corrFirstname, body.corrSecondname, body.corrLastname].filter(Boolean).join(' '),
      corrBankName: banks.find(({ bik }) => bik === body.corrBankBik)?.name ?? own.name,
    }),
  });
};
