/*
 * Registers the fast-payment endpoints and document kinds on a bank. The form endpoints answer
 * with accounts and settings, the POST handlers hand the order to `create`, and money moves later,
 * in a document's `execute`, through `customer.spend` or `customer.receive`; `record` builds what
 * is told about the document. Pull permissions, default banks, sent codes and consent live in maps
 * and sets inside the area function, keyed by the customer object, so each call of `sbp` starts
 * them afresh. Choosing or dropping the default bank needs a call to `identify` first, which sends
 * the code that is then checked.
 */
import { randomInt, randomUUID } from 'node:crypto';
import { Refusal, type Area, type BankDocument } from '../core/area.ts';
import type { Customer, Product } from '../core/customer.ts';
import { grouped, settings, some } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { accountAt, countries, holderOf, memberOf, members, ownMember } from '../data/sbp.ts';

/** Free of charge up to this sum, then half a per cent. */
const FREE = 100_000_00;

/**
 * Keyed by document status. A status that has no entry here is shown by `told` under its raw name
 * instead of failing.
 */
const captions: Record<string, string> = {
  new: 'Новый',
  wait_confirm: 'Ждёт подтверждения',
  for_send_sbp: 'Отправляется',
  send_sbp: 'В обработке',
  send: 'Отправлен',
  end: 'Исполнен',
  decline: 'Отказан',
  cancel: 'Отменён',
};

/** What every document of fast payments tells about itself, whichever way it goes. */
export const told = ({ id, status, created }: BankDocument) => ({
  statusCaption: captions[status] ?? status,
  registerStamp: created.toISOString(),
  sbpFpMessageId: `FP${id}`,
  currCodeIso: 'RUB',
});

/** Ruble accounts and cards. */
export const payers = ({ products }: Customer): Product[] =>
  products.filter(
    ({ status, currency, productType }) =>
      status === 'new' && currency === 'RUR' && (productType === 'card' || productType === 'account'),
  );

/**
 * Spread into the settings of the forms that ask for agreement; forms that don't ask spread
 * `noRules` instead. Keys written after the spread add to these or override them.
 */
export const rules = {
  'AGREE_RULES/ENABLED': 'true',
  'AGREE_RULES/TEXT': 'Согласен с условиями переводов через СБП',
  'AGREE_RULES/URL': 'https://bank.example/sbp',
};
const noRules = { 'AGREE_RULES/ENABLED': 'false' };

/** The Faster Payments System: transfers between people and between one's own banks. Shops are an area of their own. */
export const sbp: Area = (bank) => {
  // Any non-empty `scenarios` in the query leaves out the bank itself; without it the whole list
  // is given. The filter has to run before the mapping: it compares objects by identity, and the
  // mapping makes new ones without `bik`, none of which would equal `ownMember`.
  bank.service('sbp_members', ({ query }) =>
    some(
      members.filter((member) => !query['scenarios'] || member !== ownMember).map(({ bik: _, ...member }) => member),
    ),
  );
  bank.service('sbp_phone_country_code', () => countries);

  // By phone number. A number that ends in 000 belongs to a bank that doesn't answer, one in 999 to nobody.

  interface Transfer {
    accId: string;
    amount: string;
    corrBankId: string;
    corrPhone: string;
    corrPam?: string;
    codeSbpCountryDocId?: string;
  }
  // In kopecks, counted for each transfer alone and not summed over earlier ones. For 150000.00
  // the part above the limit is 5000000 kopecks, and half a per cent of it is 25000, so the fee is
  // 250.00. `Math.max` keeps smaller sums from giving a negative fee. A transfer to the customer's
  // own number is free whatever its size.
  const commission = (customer: Customer, { amount, corrPhone }: Transfer): number =>
    corrPhone === customer.person.phone ? 0 : Math.round(Math.max(0, kopecks(amount) - FREE) * 0.005);

  // The limits are told to the form here; the handlers below don't compare the amount with them.
  bank.get('rest/personal/sbp/document/create/transferbyphone/info/products', ({ customer }) => ({
    accIdProducts: grouped(payers(customer)),
    docSettings: settings({
      ...noRules,
      'AMOUNT_NUMBER/MIN_VALUE': '10',
      'AMOUNT_NUMBER/MAX_VALUE': '600000',
      'AMOUNT_NUMBER/MAX_VALUE_ME2ME_CATEGORY': '1000000',
      USE_OTHER_COUNTRY_PHONE_CODES: 'true',
    }),
  }));
  // Serves two steps. With `check` it names the recipient's bank only; without it, it looks up the
  // bank in `recipientBankId` and gives the recipient's name and account there. Failures come back
  // as `err` and `errMsg` in an ordinary answer, not as a thrown `Refusal`, so a caller has to
  // compare `err` with "0".
  bank.post('rest/personal/sbp/searchClientByPhoneNumber', ({ customer, body }) => {
    const { check, recipientId, recipientBankId } = body<{
      check: boolean;
      recipientId: string;
      recipientBankId?: string;
    }>();
    if (recipientId.endsWith('000')) return { err: '3011', errMsg: 'Банк получателя не ответил вовремя' };
    if (recipientId.endsWith('999')) return { err: '3999', errMsg: 'Получатель не найден' };
    const { surname, firstname, patronymic, phone, inn } = customer.person;
    // First name, patronymic and the first letter of the surname with a dot. The same value serves
    // as the sender's `senderPam` and, for a search of one's own number, as the recipient's.
    const self = { pam: `${firstname} ${patronymic} ${surname[0]}.`, name: [surname, firstname, patronymic].join(' ') };
    // For the customer's own number his real name replaces the one from `holderOf`, while the rest
    // of the holder, such as the bank, stays. When the numbers differ, `false` is spread, which
    // adds nothing.
    const holder = { ...holderOf(recipientId), ...(recipientId === phone && self) };
    // Shared by both steps, but built anew at each call, so the two answers carry different
    // message ids. The upper bound of `randomInt` is excluded, which makes `controlValue` a number
    // from 1000 to 9999.
    const answer = {
      err: '0',
      fpMessageId: randomUUID(),
      controlValue: String(randomInt(1000, 10_000)),
      senderPam: self.pam,
      sbpOperationMe2me: String(recipientId === phone),
      timemark: bank.now().toISOString(),
    };
    // Has to come before the bank is looked up, as `recipientBankId` is optional and may be absent
    // at this step.
    if (check) return { ...answer, bankId: holder.bank.memberId };
    const member = memberOf(recipientBankId);
    if (!member) return { err: '3998', errMsg: 'Банк получателя не найден' };
    const account = { bic: member.bik, accountNumber: accountAt(member.bik, recipientId) };
    // `inn` is added when the recipient's short name equals the customer's own, as it does for his
    // own number.
    return {
      ...answer,
      recipient: { pam: holder.pam, name: holder.name, ...account, ...(holder.pam === self.pam && { inn }) },
    };
  });
  // Uses the same function as `execute` and `record`, so the fee told beforehand equals the fee
  // charged as long as the amount and the phone stay the same.
  bank.post('rest/personal/sbp/document/create/transferbyphone/info/commission', ({ customer, body }) => ({
    amount: decimal(commission(customer, body<Transfer>())),
  }));
  // Only files the order. The debit is made by `execute` of the document kind registered below.
  bank.post('rest/personal/sbp/document/create/transferbyphone', ({ body, create }) =>
    create('doc_sbp_transferbyphone', body()),
  );
  bank.document('doc_sbp_transferbyphone', {
    name: 'Перевод по номеру телефона',
    sbp: true,
    // The amount goes to `spend` without the fee, which is passed beside it as `commission`.
    // Adding it to the amount as well would charge it twice.
    execute: ({ id, docType, body }, customer) => {
      customer.spend(body.accId, kopecks(body.amount), {
        details: 'Перевод по номеру телефона',
        subcategory: 'Людям',
        partner: body.corrPam,
        commission: commission(customer, body),
        document: { id, docType },
      });
    },
    // The fee isn't stored in the document but counted again from its body. With 150000.00 to
    // somebody else's number `comissionAmount` is 250.00 and `amountAll` is 150250.00. An order
    // without a country code looks for the id "undefined", finds no country and leaves
    // `countryName` undefined.
    record: (document) => {
      const { customer, body } = document;
      const fee = commission(customer, body);
      return {
        ...told(document),
        accNumber: customer.product(body.accId).number,
        corrBankName: memberOf(body.corrBankId)?.memberNameRus,
        countryName: countries.find(({ id }) => id === String(body.codeSbpCountryDocId))?.countryName,
        comissionAmount: decimal(fee),
        amountAll: decimal(kopecks(body.amount) + fee),
      };
    },
  });

  // From another bank of one's own

  const pullSettings = settings({
    ...noRules,
    'AMOUNT/MIN_VALUE': '10',
    'AMOUNT/MAX_VALUE': '1000000',
    SBP_COMMENT_ENABLED: 'true',
    ACC_ID_ENABLED: 'true',
    MAX_WAIT_CHANGE_STATUS_TIME_SEC: '10',
  });
  // Both forms of this document share one settings object, built once when the area is set up.
  bank.get('rest/personal/sbp/doc_sbp_request_pull/info/setup', () => ({ docSettings: pullSettings }));
  bank.get('rest/personal/sbp/doc_sbp_request_pull/info/products', ({ customer }) => ({
    accIdProducts: grouped(payers(customer)),
    docSettings: pullSettings,
  }));
  // `docModule` is written after the spread, so it wins over a field of that name in the result of
  // `create`.
  bank.post('rest/personal/sbp/doc_sbp_request_pull', ({ body, create }) => ({
    ...create('doc_sbp_request_pull', body()),
    docModule: 'tarnisfl',
  }));
  bank.document('doc_sbp_request_pull', {
    name: 'Пополнение из другого банка',
    sbp: true,
    way: ['for_send_sbp', 'send'],
    // Money comes in here, so `receive` is called and no commission is passed.
    execute: ({ id, docType, body }, customer) => {
      // Without an account in the order the money goes to the first ruble account or card in the
      // customer's product list, so he must have at least one. `??` steps in for a missing or null
      // `accId`, not for an empty string.
      customer.receive(body.accId ?? payers(customer)[0].id, kopecks(body.amount), {
        details: 'Пополнение из другого банка',
        subcategory: 'Себе',
        partner: memberOf(body.sbpReceiverBankId)?.memberNameRus,
        document: { id, docType },
      });
    },
    record: (document) => ({
      ...told(document),
      sbpReceiverBankName: memberOf(document.body.sbpReceiverBankId)?.memberNameRus,
    }),
  });

  // To another bank of one's own, which asks for it. One request waits from the start: 9000001 for "demo", 9000002 for
  // "second". Its link ends in /auth/login/me2mepull/accept/9000001

  bank.document('doc_sbp_transfer_pull', {
    name: 'Перевод на свой счёт в другом банке',
    sbp: true,
    // No commission is passed, in keeping with the `commissionAmount` of 0.00 in the requests made
    // below.
    execute: ({ id, docType, status, body }, customer) => {
      // A cancelled request keeps its document, so the status is looked at again here. The check
      // must stay ahead of `spend`, otherwise the money would be gone before the refusal.
      if (status === 'cancel') throw new Refusal('Запрос уже отменён');
      customer.spend(body.accId, kopecks(body.amount), {
        details: 'Перевод на свой счёт в другом банке',
        subcategory: 'Себе',
        partner: body.sbpReceiverBankName,
        document: { id, docType },
      });
    },
    record: told,
  });
  // Gives each customer one request of 2500.00. The id is a fixed prefix with the customer's
  // position, counted from one; the order of `bank.customers` therefore decides whose request a
  // link opens.
  bank.customers.forEach((customer, index) => {
    // The second bank of the list asks for the money, so `members` needs two entries at least.
    const [, member] = members;
    bank.receive(`900000${index + 1}`, 'doc_sbp_transfer_pull', customer, {
      accId: payers(customer)[0].id,
      sbpReceiverBankId: member.memberId,
      sbpReceiverBankName: member.memberNameRus,
      amount: '2500.00',
      commissionAmount: '0.00',
      amountAll: '2500.00',
    });
  });
  // Finds a request that can still be confirmed or cancelled, among this customer's documents
  // only. Unknown, confirmed and cancelled ids get the same refusal. The id is turned into a
  // string because a JSON body may carry it as a number. Both callers write straight to the
  // returned document. A request that the confirm handler has set to `new` still passes until
  // `confirmed` is set, so another account can be chosen up to then.
  const waiting = (customer: Customer, id: string): BankDocument => {
    const found = bank.documents(customer, 'doc_sbp_transfer_pull').find((document) => document.id === String(id));
    if (!found || found.confirmed || found.status === 'cancel') throw new Refusal('Запрос уже обработан');
    return found;
  };
  bank.get('rest/personal/sbp/doc_sbp_transfer_pull/info/products', ({ customer }) => ({
    accIdProducts: grouped(payers(customer)),
    docSettings: settings({ ...noRules, TARIFF_URL: 'https://bank.example/tariffs' }),
  }));
  // Doesn't move money: it fills in the account the customer chose and makes the request an
  // ordinary `new` document, whose id and type are returned so that it can be taken further.
  bank.post('rest/personal/sbp/doc_sbp_transfer_pull/confirm', ({ customer, body }) => {
    const { id, accId } = body();
    const request = waiting(customer, id);
    // The body is replaced by a copy with the new account, keeping the bank and the sums. An id
    // that has no product fails on this line, before the status is touched.
    request.body = { ...request.body, accId: customer.product(accId).id };
    request.status = 'new';
    return { id, docType: request.docType };
  });
  // `waiting` refuses a second cancellation, as well as one that follows a confirmation.
  bank.put('rest/personal/sbp/doc_sbp_transfer_pull/:id/cancel', ({ customer, params }) => {
    waiting(customer, params['id']).status = 'cancel';
    return {};
  });

  // Banks that may take money without asking

  const pulls = new Map(
    bank.customers.map((customer) => [customer, { accId: payers(customer)[0].id, allowed: new Set<string>() }]),
  );
  const banksSettings = settings({
    ...noRules,
    'SELECT_BANKS/TEXT': 'Выберите банки, которым можно переводить деньги по вашим запросам без подтверждения.',
    'SELECT_BANKS/TARIFF_URL': 'https://bank.example/tariffs',
  });
  bank.get('rest/personal/sbp/doc_sbp_set_pull_banks/info/setup', () => ({ docSettings: banksSettings }));
  bank.get('rest/personal/sbp/doc_sbp_set_pull_banks/info/products', ({ customer }) => ({
    accIdProducts: grouped(payers(customer)),
    docSettings: banksSettings,
  }));
  bank.get('rest/personal/sbp/doc_sbp_set_pull_banks/info/banks', ({ customer }) => {
    // The map is filled for all customers when the area is set up, which is what the `!` relies
    // on. Until a choice is saved it holds the first ruble account or card and an empty set of
    // banks.
    const { accId, allowed } = pulls.get(customer)!;
    // The customer's own bank is left out, being the one that would pay.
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
  bank.post('rest/personal/sbp/doc_sbp_set_pull_banks', ({ body, create }) => create('doc_sbp_set_pull_banks', body()));
  bank.document('doc_sbp_set_pull_banks', {
    name: 'Банки для переводов без подтверждения',
    sbp: true,
    // Replaces the account but merges the banks: a bank in the list is added or removed by its
    // flag, and one that the list omits keeps its earlier state. The saved choice changes here,
    // not when the order is posted.
    execute: ({ body }, customer) => {
      const choice = pulls.get(customer)!;
      choice.accId = String(body.accId);
      for (const { memberId, enabled } of body.banks as { memberId: string; enabled: boolean }[]) {
        if (enabled) choice.allowed.add(memberId);
        else choice.allowed.delete(memberId);
      }
    },
    record: told,
  });

  // The bank that receives what is sent to the customer's phone. The system sends a code of its own.

  const defaults = new Map<Customer, string>();
  // One code per customer. Asking again overwrites the entry, so the control value sent earlier
  // stops matching and a request that carries it is answered as outdated.
  const codes = new Map<Customer, { code: string; controlValue: string; attempts: number }>();
  // The code has six digits, from 100000 to 999999. The code goes out by SMS and the control value
  // in the answer; the next request has to bring both back.
  bank.post('rest/personal/sbp/identify', ({ customer }) => {
    const sent = { code: String(randomInt(100_000, 1_000_000)), controlValue: randomUUID(), attempts: 3 };
    codes.set(customer, sent);
    bank.sms(customer.person.phone, `Код ${sent.code} для Системы быстрых платежей`, sent.code);
    return { err: '0', fpMessageId: randomUUID(), controlValue: sent.controlValue };
  });
  // Runs `done` only when the control value and the code both match. The control value comes
  // first, so a stale request doesn't use up an attempt. Attempts start at 3: the first and second
  // wrong codes leave 2 and 1 and answer I05020, the third leaves 0 and answers I05019.
  const identified = (customer: Customer, { sbpOtp, sbpControlValue }: Record<string, string>, done: () => void) => {
    const sent = codes.get(customer);
    if (!sent || sent.controlValue !== sbpControlValue) return { sbpRespCode: '3011', sbpRespDetail: 'Код устарел' };
    if (sent.code !== sbpOtp) return { sbpRespCode: --sent.attempts > 0 ? 'I05020' : 'I05019' };
    // Removing the entry makes a code good for one change; the same request sent again gets 3011.
    codes.delete(customer);
    done();
    return { sbpRespCode: 'I00000', id: randomUUID() };
  };
  // `memberId` is undefined while no default has been chosen.
  bank.get('rest/personal/sbp/getDefaultBank', ({ customer }) => ({ memberId: defaults.get(customer) }));
  bank.get('rest/personal/sbp/document/create/setdefaultbank/info/products', ({ customer }) => ({
    accIdProducts: grouped(payers(customer)),
    docSettings: settings({ SELECT_DEFAULT_SBP_ACCOUNT: 'true', BANK_NAME_SET_IN_SBP: ownMember.memberNameRus }),
  }));
  // The choice can only be this bank, whatever the body says: the member id is taken from
  // `ownMember`. Nothing is stored unless the code matches.
  bank.post('rest/personal/sbp/document/create/setdefaultbank', ({ customer, body }) =>
    identified(customer, body(), () => defaults.set(customer, ownMember.memberId)),
  );
  bank.get('rest/personal/sbp/document/create/doc_sbp_del_defaultbank/info/setup', () => ({
    docSettings: settings({ ...rules, BANK_NAME_DEL_IN_SBP: ownMember.memberNameRus }),
  }));
  // Forgets the default altogether instead of restoring an earlier one. If none was set, a
  // matching code still succeeds.
  bank.post('rest/personal/sbp/document/create/doc_sbp_del_defaultbank', ({ customer, body }) =>
    identified(customer, body(), () => defaults.delete(customer)),
  );

  // Taking part at all: "demo" does, "second" has yet to agree.

  const joined = new Set(bank.customers.filter(({ login }) => login === 'demo'));
  bank.get('rest/personal/sbp/connect_agree/check', ({ customer }) => ({
    connectAgree: joined.has(customer) ? '1' : '0',
  }));
  bank.get('rest/personal/sbp/connect_agree/info/setup', () => ({
    docSettings: settings({
      ...rules,
      'AGREE_RULES/SHOW_CHECKBOX': 'true',
      'AGREE_RULES/DEFAULT_VALUE': 'false',
      'SBP/AGREE_INFO': 'Вы сможете переводить деньги по номеру телефона.',
      'SBP/NOT_AGREE_INFO': 'Переводы по номеру телефона будут недоступны.',
      'SBP/AGREE_TXT': 'Подключение СБП для номера +7{PHONE}',
      'SBP/NOT_AGREE_TXT': 'Отключение СБП для номера +7{PHONE}',
      'TARIFF/TARIFF_URL': 'https://bank.example/tariffs',
    }),
  }));
  // `joined` stays as it was after this call; the set changes when the document is executed.
  bank.post('rest/personal/sbp/connect_agree/set', ({ body, create }) => ({
    ...create('request_sbp_connect_agree', body()),
    docModule: 'tarnisfl',
  }));
  bank.document('request_sbp_connect_agree', {
    name: 'Согласие на переводы через СБП',
    sbp: true,
    // Accepts 1 as a number or as a string. Any other value, a missing one included, withdraws the
    // consent.
    execute: ({ body }, customer) => {
      if (String(body.connectAgree) === '1') joined.add(customer);
      else joined.delete(customer);
    },
    record: told,
  });
};
