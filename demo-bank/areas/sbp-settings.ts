import { randomInt, randomUUID } from 'node:crypto';
import type { Area, Call } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { agreement, grouped } from '../core/lists.ts';
import { fullName } from '../core/products.ts';
import { pageOf } from '../core/site.ts';
import { beginnings, ownMember } from '../data/sbp.ts';

const rules = agreement('Согласен с условиями переводов через СБП', 'Условия переводов через СБП');

/**
 * What a customer settles once for all fast payments: taking part, the default bank, the system's own app. The other
 * subjects: `sbp-by-phone.ts`, `sbp-pulls.ts`, `sbp-qr.ts`, `sbp-bindings.ts`.
 */
export const sbpSettings: Area = (bank) => {
  // Taking part at all

  const joined = new Set(bank.customers.filter(({ login }) => beginnings[login]?.joined));
  bank.get('rest/personal/sbp/connect_agree/check', ({ customer }) => ({
    connectAgree: joined.has(customer) ? '1' : '0',
  }));
  bank.get('rest/personal/sbp/connect_agree/info/setup', () => ({
    docSettings: bank.docSettings({
      ...rules,
      'AGREE_RULES/SHOW_CHECKBOX': 'true',
      'AGREE_RULES/DEFAULT_VALUE': 'false',
      'SBP/AGREE_INFO': 'Вы сможете переводить деньги по номеру телефона.',
      'SBP/NOT_AGREE_INFO': 'Переводы по номеру телефона будут недоступны.',
      'SBP/AGREE_TXT': 'Подключение СБП для номера +7{PHONE}',
      'SBP/NOT_AGREE_TXT': 'Отключение СБП для номера +7{PHONE}',
      'TARIFF/TARIFF_URL': pageOf('Тарифы'),
    }),
  }));
  bank.post('rest/personal/sbp/connect_agree/set', ({ body, create }) => create('request_sbp_connect_agree', body()));
  bank.document('request_sbp_connect_agree', {
    name: 'Согласие на переводы через СБП',
    sbp: true,
    execute: ({ body }, customer) => {
      if (String(body.connectAgree) === '1') joined.add(customer);
      else joined.delete(customer);
    },
  });

  // The bank that receives what is sent to the customer's phone. The system sends a code of its own.

  const defaults = new Map<Customer, string>();
  const codes = new Map<Customer, { code: string; controlValue: string; attempts: number }>();
  // {"SBP/IDENTIFY": "3011"} in the settings: the system sends no code.
  bank.post('rest/personal/sbp/identify', ({ customer }) => {
    const err = String(bank.given['SBP/IDENTIFY'] ?? '0');
    if (err !== '0') return { err, errMsg: 'Система быстрых платежей не отправила код' };
    const sent = { code: String(randomInt(100_000, 1_000_000)), controlValue: randomUUID(), attempts: 3 };
    codes.set(customer, sent);
    bank.sms(customer.person.phone, `Код ${sent.code} для Системы быстрых платежей`, sent.code);
    return { err: '0', fpMessageId: randomUUID(), controlValue: sent.controlValue };
  });
  const identified = ({ customer, body, create }: Call, docType: string) => {
    const { sbpOtp, sbpControlValue, ...order } = body();
    const sent = codes.get(customer);
    if (!sent || sent.controlValue !== sbpControlValue) return { sbpRespCode: '3011', sbpRespDetail: 'Код устарел' };
    if (sent.code !== sbpOtp) return { sbpRespCode: --sent.attempts > 0 ? 'I05020' : 'I05019' };
    codes.delete(customer);
    const { id } = create(docType, order);
    bank.execute(id, customer);
    return { sbpRespCode: 'I00000', id };
  };
  const path = 'rest/personal/sbp/document/create';
  bank.get('rest/personal/sbp/getDefaultBank', ({ customer }) => ({ memberId: defaults.get(customer) }));
  bank.get(`${path}/setdefaultbank/info/products`, ({ customer }) => ({
    accIdProducts: grouped(customer.payers('RUR')),
    docSettings: bank.docSettings({
      SELECT_DEFAULT_SBP_ACCOUNT: 'true',
      BANK_NAME_SET_IN_SBP: ownMember.memberNameRus,
    }),
  }));
  // Without an account the system answers later.
  bank.post(`${path}/setdefaultbank`, (call) => {
    const { id, ...answer } = identified(call, 'doc_sbp_set_defaultbank');
    return call.body()['accId'] ? { ...answer, id } : answer;
  });
  bank.document('doc_sbp_set_defaultbank', {
    name: 'Банк по умолчанию в СБП',
    sbp: true,
    execute: (_, customer) => void defaults.set(customer, ownMember.memberId),
  });
  bank.get(`${path}/doc_sbp_del_defaultbank/info/setup`, () => ({
    docSettings: bank.docSettings({ ...rules, BANK_NAME_DEL_IN_SBP: ownMember.memberNameRus }),
  }));
  bank.post(`${path}/doc_sbp_del_defaultbank`, (call) => identified(call, 'doc_sbp_del_defaultbank'));
  bank.document('doc_sbp_del_defaultbank', {
    name: 'Удаление банка по умолчанию в СБП',
    sbp: true,
    execute: (_, customer) => void defaults.delete(customer),
    model: 'delDefaultBankSbpDocument',
    display: ({ customer: { person } }) => ({
      delDefaultBankIdCaption: ownMember.memberNameRus,
      phone: person.phone,
      fullname: fullName(person),
    }),
  });

  // Joining an account to the system's own app. The request "ready" is accepted at once, "refused" is declined.

  const joining = 'rest/personal/sbp/joining_acc';
  bank.get(`${joining}/info/products`, ({ customer }) => ({ accIdProducts: grouped(customer.payers('RUR')) }));
  bank.get(`${joining}/info/setup`, () => ({
    docSettings: bank.docSettings({
      ...rules,
      'USAGE_AGREEMENT/TEXT': 'Соглашение об использовании СБПэй',
      'USAGE_AGREEMENT/URL': pageOf('Соглашение об использовании СБПэй'),
      'USAGE_TERMS/TEXT': 'Условия использования СБПэй',
      'USAGE_TERMS/URL': pageOf('Условия использования СБПэй'),
    }),
  }));
  bank.post(joining, ({ customer, body, create }) => {
    const order = body();
    customer.product(order['accId']);
    const created = create('request_sbp_joining_acc', order);
    if (order['tokenIntentId'] === 'refused') return { ...created, errorText: 'Счёт нельзя подключить к СБПэй' };
    if (order['tokenIntentId'] !== 'ready') return created;
    bank.execute(created.id, customer);
    return { ...created, tokenIntentChallengeValue: `challenge-${created.id}`, result: 'joined' };
  });
  bank.document('request_sbp_joining_acc', {
    name: 'Подключение счёта к СБПэй',
    sbp: true,
    way: ['for_send_sbp', 'send'],
    record: () => ({ memberId: ownMember.memberId }),
  });
};
