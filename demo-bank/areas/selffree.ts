/*
 * Moves money between two accounts of one customer, converting it when their currencies differ.
 * One function, `sums`, turns an order into debit, credit and commission, and the fee, the balance
 * check, the execution and the displayed record all go through it. The order itself keeps only
 * what the customer entered, so the figures are worked out again at each of these steps.
 */
import { Refusal, type Area } from '../core/area.ts';
import type { Customer, Product } from '../core/customer.ts';
import { agreement, grouped } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { quote } from '../core/rates.ts';

/**
 * Sums are decimal strings in the currency of their own side, and at least one must be present.
 */
interface Transfer {
  accId: string;
  corrAccId: string;
  /** What is debited, and what is credited: one of them alone when the currencies differ. */
  payAmount?: string;
  amount?: string;
}

/** A credit card charges for every transfer. */
const COMMISSION = 0.039;

/**
 * If both sums are given, `payAmount` decides and `amount` is ignored. The third argument of
 * `quote` is the currency in which the known sum is stated: the receiver's when only `amount` is
 * given, the payer's otherwise. Results are in hundredths: 1000 from a product with `vid` 5 gives
 * a debit of 100000 and a commission of 3900.
 */
function sums(customer: Customer, { accId, corrAccId, payAmount, amount }: Transfer) {
  const [from, to] = [customer.product(accId), customer.product(corrAccId)];
  const debit = payAmount ? kopecks(payAmount) : quote(from.currency, to.currency, to.currency, kopecks(amount)).amount;
  const credit = payAmount ? quote(from.currency, to.currency, from.currency, debit).amount : kopecks(amount);
  return { from, to, debit, credit, commission: from.vid === '5' ? Math.round(debit * COMMISSION) : 0 };
}

/** Cards, accounts, and the deposits that don't forbid it. */
const offered = (customer: Customer, allows: (deposit: Product) => boolean) =>
  grouped([
    ...customer.payers(),
    ...customer.products.filter((one) => one.productType === 'deposit' && one.status === 'new' && allows(one)),
  ]);

/** Transfers between own accounts. */
export const selffree: Area = (bank) => {
  bank.document('doc_pay_selffree', {
    name: 'Перевод между своими счетами',
    order: {
      path: 'rest/personal/document/create/selffree',
      form: ({ customer }) => ({
        accIdProducts: offered(customer, ({ depositIsRemove }) => depositIsRemove !== 'false'),
        corrAccIdProducts: offered(customer, ({ depositIsMove }) => depositIsMove !== 'false'),
        docSettings: bank.docSettings(agreement()),
      }),
      fee: (transfer: Transfer, customer) => sums(customer, transfer).commission,
      // The commission counts too: 1000.00 from a credit card needs 1039.00. A balance equal to
      // the total passes.
      check: (transfer: Transfer, customer) => {
        const { from, debit, commission } = sums(customer, transfer);
        if (customer.balance(from.id) < debit + commission) throw new Refusal('Недостаточно средств');
      },
    },
    // The debit goes first, so if `spend` throws, nothing is credited. The commission is put on
    // the debit entry alone.
    execute: ({ id, docType, body }, customer) => {
      const { from, to, debit, credit, commission } = sums(customer, body);
      const entry = { details: 'Перевод между своими счетами', subcategory: 'Себе', document: { id, docType } };
      customer.spend(from.id, debit, { ...entry, commission });
      customer.receive(to.id, credit, entry);
    },
    // Gives both sums, including the one the customer left out.
    record: ({ customer, body }) => {
      const { from, debit, credit } = sums(customer, body);
      return { accCurr: from.currencyCode, payAmount: decimal(debit), amount: decimal(credit) };
    },
    model: 'selfFreeDocument',
    // The total is told in the currency that arrives.
    display: ({ customer, body }) => {
      // For equal currencies the total is the debit with its commission, 1039.00 in the example
      // above; otherwise it is the credited sum alone.
      const { from, to, debit, credit, commission } = sums(customer, body);
      return { amountAll: decimal(from.currency === to.currency ? debit + commission : credit) };
    },
  });
};
