import type { DepositProduct } from '../../src/app/new-products/deposits/deposit.types.ts';
import { Refusal, type Area } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { day } from '../core/days.ts';
import { agreement, grouped } from '../core/lists.ts';
import { kopecks, percent } from '../core/money.ts';
import { makers } from '../core/products.ts';
import { depositProgrammes } from '../data/deposit-programmes.ts';

interface Opening {
  progContrId: number;
  amount: number;
  progValidDay?: number;
  accId: string;
  percentAccId?: string;
  endAccId?: string;
}

const programme = ({ progContrId }: Pick<Opening, 'progContrId'>) => {
  const found = depositProgrammes.find(({ id }) => String(id) === String(progContrId));
  if (!found) throw new Refusal('Вклад больше не открывается');
  return found;
};

/** The currency as products name it: "RUR" for "RUB". */
const currencyOf = ({ currIsoCode }: Pick<DepositProduct, 'currIsoCode'>): string | undefined =>
  currIsoCode === 'RUB' ? 'RUR' : currIsoCode;

/** When interest is paid, in the words of a deposit's record. */
const periods: Record<number, string> = { 1: 'monthly', 2: 'quarterly', 3: 'at the end of the deposit period' };

function check(order: Opening, customer: Customer): void {
  const { minAmount, maxAmount, validDayFrom = 0, validDayTo = 0, currCode } = programme(order);
  const amount = kopecks(order.amount);
  if (amount < kopecks(minAmount) || (maxAmount && amount > kopecks(maxAmount)))
    throw new Refusal('Неверная сумма вклада');
  const { progValidDay: days } = order;
  if (days !== undefined && (days < validDayFrom || days > validDayTo)) throw new Refusal('Неверный срок вклада');
  if (!order.accId) throw new Refusal('Выберите счёт списания');
  if (customer.product(order.accId).currencyCode !== currCode) throw new Refusal('Счёт в другой валюте');
}

/** Opening a deposit. */
export const newDeposits: Area = (bank) => {
  bank.service('prog_contr_fl', () => structuredClone(depositProgrammes));

  bank.document('open_contr', {
    name: 'Открытие вклада',
    order: {
      path: 'rest/personal/request/process/open_contr',
      form: ({ customer, query, body }) => {
        if (query['mode'] !== 'products')
          return { selectDepositDocSettings: bank.docSettings({ SELECT_ANY_PERIOD: '1' }) };
        const products = grouped(customer.payers(currencyOf(programme(body<Opening>()))));
        return {
          accIdProducts: products,
          percentAccIdProducts: products,
          endAccIdProducts: products,
          endSelf: '1',
          percentOnAcc: 'true',
          percentOnCard: 'true',
          percentOnDeposit: 'true',
          docSettings: bank.docSettings(agreement('Согласен с условиями вклада', 'Условия вклада')),
        };
      },
      check,
    },
    print: ({ body }) => {
      const { caption, percentValue, progressiveRates, validDay } = programme(body);
      const days = body.progValidDay ?? validDay;
      const rate = percentValue ?? [progressiveRates].flat()[0]?.rate;
      return [
        [['Вклад', caption!], ['Ставка', `${percent(rate)} годовых`], ...(days ? [['Срок, дней', String(days)]] : [])],
      ];
    },
    execute: ({ id, docType, body }, customer) => {
      const order = body as Opening;
      const { caption, percentValue, progressiveRates, paymentPercentSchedule, ...terms } = programme(order);
      const days = order.progValidDay ?? terms.validDay;
      const entry = { details: `Открытие вклада «${caption}»`, subcategory: 'Вклады', document: { id, docType } };
      customer.spend(order.accId, kopecks(order.amount), entry);
      const deposit = makers(customer.person).deposit({
        id,
        last: id.slice(-4),
        info: caption,
        currency: currencyOf(terms),
        originalAmount: order.amount.toFixed(2),
        interestRate: percent(percentValue ?? [progressiveRates].flat()[0]?.rate),
        beginDate: day(0),
        ...(days && { closeDate: day(days), endDate: day(days), periodDeposit: String(days) }),
        contractNumber: `ДВ-${id}`,
        depositPeriodPayPercent: periods[paymentPercentSchedule?.id ?? 1],
        depositPercentAcc: customer.product(order.percentAccId ?? order.accId).number,
        isCapitaliz: String(!!terms.percentOnDeposit && !order.percentAccId),
        isProlongAuto: String(!order.endAccId),
        depositIsMove: String(!!terms.move),
        depositIsRemove: String(!!terms.remove),
      });
      const last = customer.products.findLastIndex(({ productType }) => productType === 'deposit');
      customer.products.splice(last + 1, 0, deposit);
      customer.receive(id, kopecks(order.amount), entry);
    },
  });
};
