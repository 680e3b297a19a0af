import { Refusal, type Area, type Call } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { grouped, some } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { pageOf } from '../core/site.ts';
import { groups, operatorOf, pictureOf, providerOf } from '../data/providers.ts';

/** The values of a form, by the names of its fields. */
type Values = Record<string, string | undefined>;

interface ServicePayment {
  accId: string;
  serviceId: string;
  serviceName: string;
  amount: string;
  /** The customer's number at the provider, or his phone. */
  account?: string;
  phone?: string;
  period?: string;
}

const path = 'rest/personal/payment_services';

/** Operators take nothing, utilities neither; everybody else one per cent, at least ten rubles. */
function fee(serviceId: string, amount: string): number {
  const group = groups.find(({ services }) => services.some(([id]) => id === serviceId));
  return ['1', '3'].includes(group?.id ?? '') ? 0 : Math.max(10_00, Math.round(kopecks(amount) / 100));
}

const accId = { name: 'ACC_ID', caption: 'Счёт списания', type: 'STRING', displayType: 'MANDATORY' };
const amount = { name: 'AMOUNT', caption: 'Сумма платежа', type: 'MONEY', displayType: 'MANDATORY' };
const commission = { name: 'COMISSION_AMOUNT', caption: 'Комиссия', type: 'MONEY', displayType: 'READ_ONLY' };
const phone = {
  name: 'PHONE',
  caption: 'Номер телефона',
  type: 'STRING',
  displayType: 'MANDATORY',
  mask: '+7 (###) ###-####',
  definitions: '#:[0-9]',
};
const account = {
  name: 'ACCOUNT',
  caption: 'Номер лицевого счёта',
  type: 'STRING',
  displayType: 'MANDATORY',
  regexp: '\\d{7,10}',
  maxLength: '10',
  hint: 'От 7 до 10 цифр, стоит на квитанции',
};
/** The housing association's form has more fields than the others, in two steps. */
const houseAccount = {
  ...account,
  type: 'LONG',
  mask: '###-###-###',
  definitions: '#:[0-9]',
  regexp: undefined,
  maxLength: undefined,
  hint: 'Девять цифр',
};
const period = {
  name: 'PERIOD',
  caption: 'За что платите',
  type: 'STRING',
  displayType: 'MANDATORY',
  listValues: [
    { value: 'month', label: 'За последний месяц' },
    { value: 'debt', label: 'Долг прошлых месяцев' },
  ],
};
const meter = { name: 'METER', caption: 'Показания счётчика', type: 'DECIMAL' };
const debt = { name: 'DEBT', caption: 'К оплате по квитанции', type: 'STRING', displayType: 'READ_ONLY' };
const rules = { name: 'AGREE_RULES', caption: 'Согласен с правилами приёма платежей', displayType: 'MANDATORY' };
const rulesUrl = { name: 'RULES_URL', type: 'STRING' };

const house = '301';
const energy = '304';

/** Favourites come with all steps in one. */
type Step = 'first' | 'sum' | 'all';

/** What the form of a provider looks like at each of its steps. */
function fieldsOf(serviceId: string, step: Step): object[] {
  if (serviceId === house) {
    return [
      ...(step === 'sum' ? [] : [houseAccount, period]),
      ...(step === 'first' ? [] : [accId, debt, amount, rules, rulesUrl]),
    ];
  }
  if (serviceId === energy) return [accId, { ...account, type: 'LONG' }, meter, amount];
  return [accId, groups[0].services.some(([id]) => id === serviceId) ? phone : account, amount];
}

function formOf(serviceId: string, values: Values, step: Step = 'first'): object {
  const isLast = serviceId !== house || step !== 'first';
  const told: Values = { SERVICE_NAME: providerOf(serviceId).name, ...values };
  if (step !== 'first') Object.assign(told, { DEBT: '6 318,00 ₽', RULES_URL: pageOf('Правила приёма платежей') });
  return {
    result: 'SUCCESS',
    fields: some(fieldsOf(serviceId, step)),
    document: { entry: some(entries(told)) },
    hasNext: 'true',
    nextAction: isLast ? 'pay' : 'sum',
    ...(step === 'sum' && { hasPrevious: 'true', previousAction: 'first' }),
  };
}

const entries = (values: Values) =>
  Object.entries(values)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => ({ key, value }));

const say = (result: 'FAILURE' | 'ALERT', message: string) => ({ result, messages: { type: result, message } });

/** Providers: mobile phones, utilities, everything in the catalogue. */
export const providerPayments: Area = (bank) => {
  const check = (order: ServicePayment, customer: Customer): void => {
    if (kopecks(order.amount) <= 0) throw new Refusal('Неверная сумма');
    if (customer.balance(order.accId) < kopecks(order.amount) + fee(order.serviceId, order.amount)) {
      throw new Refusal('Недостаточно средств');
    }
  };

  bank.document('doc_service', {
    name: 'Оплата услуг',
    execute: ({ id, docType, body }, customer) => {
      const { serviceId, serviceName, accId, amount } = body as ServicePayment;
      customer.spend(accId, kopecks(amount), {
        details: serviceName,
        category: 'Услуги',
        partner: serviceName,
        commission: fee(serviceId, amount),
        document: { id, docType },
      });
    },
    model: 'paymentServiceDocument',
    display: ({ body }) => {
      const { serviceId, amount, account, phone } = body as ServicePayment;
      const price = fee(serviceId, amount);
      return {
        number: account ?? phone,
        comissionAmount: decimal(price),
        amountAll: decimal(kopecks(amount) + price),
      };
    },
  });

  /** The last step: the document is there, and waits for its confirmation. */
  function order({ customer, create }: Call, serviceId: string, values: Values): object {
    const { ID, ACC_ID = '', AMOUNT = '', ACCOUNT, PHONE, PERIOD } = values;
    const { name: serviceName } = providerOf(serviceId);
    const body: ServicePayment = {
      ...{ accId: ACC_ID, serviceId, serviceName, amount: AMOUNT },
      ...{ account: ACCOUNT, phone: PHONE, period: PERIOD },
    };
    check(body, customer);
    const { id } = create('doc_service', body, ID);
    const price = fee(serviceId, AMOUNT);
    const told = {
      ...values,
      ID: id,
      SERVICE_NAME: serviceName,
      ACC_CURR: customer.product(ACC_ID).currencyCode,
      COMISSION_AMOUNT: decimal(price),
      AMOUNT_ALL: decimal(kopecks(AMOUNT) + price),
    };
    const fields = [...fieldsOf(serviceId, 'all'), commission];
    return { result: 'CONFIRMATION', fields, document: { entry: entries(told) } };
  }

  function open({ customer }: Call, target: string, isTemplate: boolean): object {
    if (!isTemplate) {
      const form = formOf(target, {});
      return target === energy ? { ...form, ...say('ALERT', 'Показания счётчиков принимаются до 25 числа.') } : form;
    }
    const { serviceId, accId, amount, account, phone, period } = customer.template(target).body as ServicePayment;
    const values = { ACC_ID: accId, AMOUNT: amount, ACCOUNT: account, PHONE: phone, PERIOD: period };
    return formOf(serviceId, values, 'all');
  }

  bank.post(`${path}/process_pay`, (call) => {
    const { target_id: target, action, is_template: isTemplate } = call.query;
    if (!target) {
      return {
        accIdProducts: grouped(call.customer.payers('RUR')),
        docSettings: bank.docSettings({
          'AGREE_RULES/SHOW_CHECKBOX': 'false',
          'AGREE_RULES/TEXT': 'Согласен с правилами оплаты связи',
        }),
      };
    }
    if (!action) return open(call, target, isTemplate === 'true');
    const values = call.body<Values>();
    if (action === 'first') return formOf(target, values);
    if (/^0+$/.test(values['ACCOUNT'] ?? '')) return say('FAILURE', 'Лицевой счёт не найден. Проверьте номер.');
    return action === 'sum' ? formOf(target, values, 'sum') : order(call, target, values);
  });

  bank.post(`${path}/update_template`, ({ customer, body }) => {
    const { id, ...changes } = body();
    const template = customer.template(id);
    if (changes['amount'] === '') throw new Refusal('Неверная сумма');
    template.body = { ...template.body, ...changes };
    return { id };
  });

  bank.get(`${path}/search/by_phone`, ({ query }) => {
    const id = operatorOf(query['phone'] ?? '');
    return id ? { ...providerOf(id), image: pictureOf('1') } : {};
  });
  bank.get(`${path}/calculate_commission`, ({ query }) => ({
    commissionAmount: decimal(fee(query['serviceId'], query['amount'])),
  }));
  bank.post(`${path}/process_pay/by_phone`, ({ customer, body, create }) => {
    const order = body<ServicePayment>();
    const { name: serviceName } = providerOf(order.serviceId);
    check(order, customer);
    return create('doc_service', { ...order, serviceName });
  });
};
