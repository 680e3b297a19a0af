import { Refusal, type Area } from '../core/area.ts';
import type { Customer, Product } from '../core/customer.ts';
import { grouped } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { quote } from '../core/rates.ts';

interface Transfer {
  id?: string;
  accId: string;
  corrAccId: string;
  /** What is debited, and what is credited: one of them alone when the currencies differ. */
  payAmount?: string;
  amount?: string;
}

/** A credit card charges for every transfer. */
const COMMISSION = 0.039;

const open = ({ products }: Customer): Product[] => products.filter(({ status }) => status === 'new');
const money = ({ productType }: Product) => productType === 'card' || productType === 'account';

function sums(customer: Customer, { accId, corrAccId, payAmount, amount }: Transfer) {
  const [from, to] = [customer.product(accId), customer.product(corrAccId)];
  const debit = payAmount ? kopecks(payAmount) : quote(from.currency, to.currency, to.currency, kopecks(amount)).amount;
  const credit = payAmount ? quote(from.currency, to.currency, from.currency, debit).amount : kopecks(amount);
  return { from, to, debit, credit, commission: from.vid === '5' ? Math.round(debit * COMMISSION) : 0 };
}

/** Transfers between own accounts. */
export const selffree: Area = (bank) => {
  bank.post('rest/personal/document/create/selffree', ({ customer, query, body, create }) => {
    const { id, ...transfer } = body<Transfer>();
    if (!transfer.accId) {
      return {
        accIdProducts: grouped(open(customer).filter((one) => money(one) || one.depositIsRemove === 'true')),
        corrAccIdProducts: grouped(open(customer).filter((one) => money(one) || one.depositIsMove === 'true')),
        docSettings: { name: 'AGREE_RULES/ENABLED', value: '0' },
      };
    }
    const { from, debit, commission } = sums(customer, transfer);
    if (query['mode'] === 'commission') return { amount: decimal(commission) };
    if (id) {
      const template = customer.templates.find((one) => one.id === id);
      if (!template) throw new Refusal('Шаблон не найден');
      template.body = { ...transfer, accCurr: from.currencyCode };
      return {};
    }
    if (kopecks(from.balance) < debit + commission) throw new Refusal('Недостаточно средств');
    return create('doc_pay_selffree', transfer);
  });

  bank.document('doc_pay_selffree', {
    name: 'Перевод между своими счетами',
    execute: ({ id, docType, body }, customer) => {
      const { from, to, debit, credit, commission } = sums(customer, body);
      const entry = { details: 'Перевод между своими счетами', subcategory: 'Себе', document: { id, docType } };
      customer.spend(from.id, debit, { ...entry, commission });
      customer.receive(to.id, credit, entry);
    },
    record: ({ customer, body }) => {
      const { from, debit, credit } = sums(customer, body);
      return { accCurr: from.currencyCode, payAmount: decimal(debit), amount: decimal(credit) };
    },
  });
};
