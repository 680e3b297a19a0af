import { Refusal, type Area } from '../core/area.ts';
import { day } from '../core/days.ts';
import { agreement } from '../core/lists.ts';
import { percent } from '../core/money.ts';
import { makers } from '../core/products.ts';
import { codeOf } from '../core/rates.ts';

const everyday = '<p>Для переводов и платежей. Открытие и обслуживание <b>бесплатно</b>.</p>';

/** What can be opened. The bank has no account in pounds. */
const types = [
  { id: 701, caption: 'Текущий счёт', currency: 'RUR', percentValue: '0.01', description: everyday },
  {
    id: 702,
    caption: 'Накопительный счёт',
    currency: 'RUR',
    percentValue: '9.5',
    description: '<p>Проценты каждый месяц:</p><ul><li>пополнение в любой день;</li><li>снятие без потерь.</li></ul>',
  },
  { id: 703, caption: 'Счёт в долларах', currency: 'USD', percentValue: '0.01', description: everyday },
  { id: 704, caption: 'Счёт в евро', currency: 'EUR', percentValue: '0.01', description: everyday },
  { id: 705, caption: 'Счёт в юанях', currency: 'CNY', percentValue: '0.5', description: everyday },
  { id: 706, caption: 'Счёт в лирах', currency: 'TRY', percentValue: '0' },
];

const typeOf = ({ progContrId }: { progContrId?: string | number }) => {
  const found = types.find(({ id }) => String(id) === String(progContrId));
  if (!found) throw new Refusal('Выберите тип счёта');
  return found;
};

/** Opening an account. */
export const newAccounts: Area = (bank) => {
  bank.service(
    'prog_acc',
    ({ customer }) =>
      customer &&
      types.map(({ currency, ...type }) => ({
        ...type,
        currCode: codeOf(currency),
        currIsoCode: currency,
      })),
  );

  bank.document('request_open_acc', {
    name: 'Открытие счёта',
    order: {
      path: 'rest/personal/request/process/request_open_acc',
      form: () => ({ docSettings: bank.docSettings(agreement('Согласен с условиями открытия счёта')) }),
      check: typeOf,
    },
    execute: ({ id, body }, customer) => {
      const { caption: info, currency, percentValue } = typeOf(body);
      const account = makers(customer.person).account;
      customer.products.push(
        account({ id, last: id.slice(-4), info, currency, interestRate: percent(percentValue), openDate: day(0) }),
      );
    },
  });
};
