import { Refusal, type Area, type BankDocument } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { agreement, grouped } from '../core/lists.ts';
import { kopecks } from '../core/money.ts';
import { fullName, shortName } from '../core/products.ts';
import { pageOf } from '../core/site.ts';
import { memberOf, members, ownMember } from '../data/sbp.ts';

/**
 * Money between one's own banks. The other subjects of fast payments: `sbp-by-phone.ts`, `sbp-qr.ts`,
 * `sbp-bindings.ts`, `sbp-settings.ts`.
 */
export const sbpPulls: Area = (bank) => {
  // From another bank

  bank.document('doc_sbp_request_pull', {
    name: 'Пополнение из другого банка',
    sbp: true,
    way: ['for_send_sbp', 'send'],
    order: {
      path: 'rest/personal/sbp/doc_sbp_request_pull',
      form: ({ customer }) => ({
        accIdProducts: grouped(customer.payers('RUR')),
        docSettings: bank.docSettings({
          ...agreement(),
          'AMOUNT/MIN_VALUE': '10',
          'AMOUNT/MAX_VALUE': '1000000',
          SBP_COMMENT_ENABLED: 'true',
          ACC_ID_ENABLED: 'true',
          MAX_WAIT_CHANGE_STATUS_TIME_SEC: '10',
        }),
      }),
    },
    execute: ({ id, docType, body }, customer) => {
      customer.receive(body.accId ?? customer.payers('RUR')[0].id, kopecks(body.amount), {
        details: 'Пополнение из другого банка',
        subcategory: 'Себе',
        partner: memberOf(body.sbpReceiverBankId)?.memberNameRus,
        document: { id, docType },
      });
    },
    model: 'sbpRequestPullDocument',
    display: ({ id, customer: { person }, body }) => ({
      corrPhone: person.phone,
      corrPam: shortName(fullName(person)),
      sbpReceiverBankName: memberOf(body.sbpReceiverBankId)?.memberNameRus,
      sbpTransferFpMessageId: `FP${id}`,
    }),
  });

  // To another bank, which asks for it. Two requests wait from the start: 9000001 and 9000011 for "demo", 9000002 and
  // 9000012 for "second". Of the second one the account can't be changed any more. Links to them end in
  // /auth/login/me2mepull/accept/9000001

  bank.document('doc_sbp_transfer_pull', {
    name: 'Перевод на свой счёт в другом банке',
    sbp: true,
    execute: ({ id, docType, status, body }, customer) => {
      if (status === 'cancel') throw new Refusal('Запрос уже отменён');
      customer.spend(body.accId, kopecks(body.amount), {
        details: 'Перевод на свой счёт в другом банке',
        subcategory: 'Себе',
        partner: body.sbpReceiverBankName,
        document: { id, docType },
      });
    },
    model: 'sbpTransferPullDocument',
    display: ({ customer: { person } }) => ({
      corrPhone: person.phone,
      corrPam: shortName(fullName(person)),
    }),
  });
  bank.customers.forEach((customer, index) => {
    const [, member, other] = members;
    const ask = (id: string, { memberId, memberNameRus }: typeof member, amount: string, status?: string) =>
      bank.receive(
        id,
        'doc_sbp_transfer_pull',
        customer,
        {
          accId: customer.payers('RUR').find(({ productType }) => productType === 'account')!.id,
          sbpReceiverBankId: memberId,
          sbpReceiverBankName: memberNameRus,
          amount,
          commissionAmount: '0.00',
          amountAll: amount,
        },
        { status },
      );
    ask(`900000${index + 1}`, member, '2500.00');
    ask(`900001${index + 1}`, other, '900.00', 'new');
  });
  const waiting = (customer: Customer, id: string): BankDocument => {
    const found = bank.find(id, customer);
    if (found.confirmed || found.status === 'cancel') throw new Refusal('Запрос уже обработан');
    return found;
  };
  bank.get('rest/personal/sbp/doc_sbp_transfer_pull/info/products', ({ customer }) => ({
    accIdProducts: grouped(customer.payers('RUR')),
    docSettings: bank.docSettings({ ...agreement(), TARIFF_URL: pageOf('Тарифы') }),
  }));
  bank.post('rest/personal/sbp/doc_sbp_transfer_pull/confirm', ({ customer, body }) => {
    const { id, accId } = body();
    const request = waiting(customer, id);
    request.body = { ...request.body, accId: customer.product(accId).id };
    request.status = 'new';
    return { id, docType: request.docType };
  });
  bank.put('rest/personal/sbp/doc_sbp_transfer_pull/:id/cancel', ({ customer, params }) => {
    waiting(customer, params['id']).status = 'cancel';
    return {};
  });

  // Banks that may take money without asking

  const pulls = new Map(
    bank.customers.map((customer) => [customer, { accId: customer.payers('RUR')[0].id, allowed: new Set<string>() }]),
  );
  bank.document('doc_sbp_set_pull_banks', {
    name: 'Банки для переводов без подтверждения',
    sbp: true,
    order: {
      path: 'rest/personal/sbp/doc_sbp_set_pull_banks',
      form: ({ customer }) => ({
        accIdProducts: grouped(customer.payers('RUR')),
        docSettings: bank.docSettings({
          ...agreement(),
          'SELECT_BANKS/TEXT': 'Выберите банки, которым можно переводить деньги по вашим запросам без подтверждения.',
          'SELECT_BANKS/TARIFF_URL': pageOf('Тарифы'),
        }),
      }),
    },
    execute: ({ body }, customer) => {
      const choice = pulls.get(customer)!;
      choice.accId = String(body.accId);
      for (const { memberId, enabled } of body.banks as { memberId: string; enabled: boolean }[]) {
        if (enabled) choice.allowed.add(memberId);
        else choice.allowed.delete(memberId);
      }
    },
  });
  bank.get('rest/personal/sbp/doc_sbp_set_pull_banks/info/banks', ({ customer }) => {
    const { accId, allowed } = pulls.get(customer)!;
    const others = members.filter((member) => member !== ownMember);
    return {
      accId: Number(accId),
      banks: others.map(({ id, memberId, memberNameRus }) => ({
        id: Number(id),
        memberId: Number(memberId),
        memberNameRus,
        enabled: allowed.has(memberId) ? '1' : '0',
      })),
    };
  });
};
