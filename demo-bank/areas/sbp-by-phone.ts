import { randomInt, randomUUID } from 'node:crypto';
import { Refusal, type Area } from '../core/area.ts';
import { clientsOf, send } from '../core/clients.ts';
import type { Customer } from '../core/customer.ts';
import { agreement, grouped, some } from '../core/lists.ts';
import { kopecks } from '../core/money.ts';
import { fullName, shortName } from '../core/products.ts';
import { accountAt, countries, holderOf, memberOf, members, ownMember } from '../data/sbp.ts';

/** Free of charge up to this sum, then half a per cent. */
const FREE = 100_000_00;

interface Transfer {
  accId: string;
  amount: string;
  corrBankId: string;
  corrPhone: string;
  corrPam?: string;
  corrAccNumber?: string;
  senderPam?: string;
  codeSbpCountryDocId?: string;
  sbpFpMessageId?: string;
}

/**
 * Fast payments are cut by subject: by phone number (here), requests for money between one's own banks (`sbp-pulls.ts`),
 * scanned codes (`sbp-qr.ts`), accounts bound to shops (`sbp-bindings.ts`), and the settings (`sbp-settings.ts`). Banks,
 * shops and how the customers begin stand in `data/sbp.ts`.
 *
 * Some payees can't be reached, by the end of their number: 000 and 996 have a bank that doesn't answer, 999 is nobody's,
 * 998 and 997 are found, but then refused by the chosen bank, or not answered for. 995 has no default bank.
 */
export const sbpByPhone: Area = (bank) => {
  bank.service('sbp_members', ({ query }) =>
    some(
      members.filter((member) => !query['scenarios'] || member !== ownMember).map(({ bik: _, ...member }) => member),
    ),
  );
  bank.service('sbp_phone_country_code', () => countries);

  bank.post('rest/personal/sbp/searchClientByPhoneNumber', ({ customer, body }) => {
    const { check, recipientId, recipientBankId } = body<{
      check: boolean;
      recipientId: string;
      recipientBankId?: string;
    }>();
    if (recipientId.endsWith('000')) return { err: '3011', errMsg: 'Банк получателя не ответил вовремя' };
    if (recipientId.endsWith('996')) return { err: '3996', errMsg: 'TIMEOUT: no answer from the recipient bank' };
    if (recipientId.endsWith('999')) return { err: '3999', errMsg: 'Получатель не найден' };
    if (!check && recipientId.endsWith('998')) return { err: '3998', errMsg: 'Счёт получателя закрыт' };
    if (!check && recipientId.endsWith('997')) return { err: '3011' };
    const isSelf = recipientId === customer.person.phone;
    const client = clientsOf(bank.customers).find(({ phone }) => phone === recipientId);
    const holder = holderOf(recipientId);
    const answer = {
      err: '0',
      fpMessageId: randomUUID(),
      controlValue: String(randomInt(1000, 10_000)),
      senderPam: shortName(fullName(customer.person)),
      sbpOperationMe2me: String(isSelf),
      timemark: bank.now().toISOString(),
    };
    // Who pays himself does so at another bank.
    const byDefault = client && !isSelf ? ownMember : holder.bank;
    if (check) return { ...answer, bankId: recipientId.endsWith('995') ? undefined : byDefault.memberId };
    const member = memberOf(recipientBankId);
    if (!member) return { err: '3998', errMsg: 'Банк получателя не найден' };
    const { name } = client ?? holder;
    const accountNumber = client && member === ownMember ? client.account : accountAt(member.bik, recipientId);
    const recipient = { pam: shortName(name), name, bic: member.bik, accountNumber };
    return { ...answer, recipient: { ...recipient, ...(isSelf && { inn: customer.person.inn }) } };
  });

  const fee = ({ amount, corrPhone }: Transfer, { person }: Customer): number =>
    corrPhone === person.phone ? 0 : Math.round(Math.max(0, kopecks(amount) - FREE) * 0.005);
  bank.document('doc_sbp_transferbyphone', {
    name: 'Перевод по номеру телефона',
    sbp: true,
    order: {
      path: 'rest/personal/sbp/document/create/transferbyphone',
      form: ({ customer }) => ({
        accIdProducts: grouped(customer.payers('RUR')),
        docSettings: bank.docSettings({
          ...agreement(),
          'AMOUNT_NUMBER/MIN_VALUE': '10',
          'AMOUNT_NUMBER/MAX_VALUE': '600000',
          'AMOUNT_NUMBER/MAX_VALUE_ME2ME_CATEGORY': '1000000',
          USE_OTHER_COUNTRY_PHONE_CODES: 'true',
        }),
      }),
      fee,
    },
    execute: ({ id, docType, body }, customer) => {
      const { accId, corrPhone, corrAccNumber: account, senderPam, sbpFpMessageId } = body as Transfer;
      const isPaid = bank
        .documents(customer, docType)
        .some(({ confirmed, body: other }) => confirmed && other.sbpFpMessageId === sbpFpMessageId);
      if (sbpFpMessageId && isPaid) throw new Refusal('Этот перевод уже выполнен');
      const incoming = { id: `1${id}`, docType: 'incoming_transfer_sbp' };
      const payee = send(
        bank.customers,
        customer,
        { accId, amount: kopecks(body.amount), account },
        {
          details: 'Перевод по номеру телефона',
          subcategory: corrPhone === customer.person.phone ? 'Себе' : 'Людям',
          partner: body.corrPam,
          commission: fee(body, customer),
          document: { id, docType },
        },
        incoming,
      );
      if (!payee) return;
      const told = {
        accId: payee.product.id,
        recipientAccount: account,
        amount: body.amount,
        additionalInfo: senderPam,
        senderId: customer.person.phone,
        senderPam,
        senderBankName: ownMember.memberNameRus,
        commentPay: body.sbpComment,
        fastpaymentMessageId: sbpFpMessageId,
      };
      bank.receive(incoming.id, incoming.docType, payee.customer, told, { status: 'end' });
    },
    model: 'transferByPhoneSbpDocument',
    display: ({ body }) => {
      const country = countries.find(({ id }) => id === String(body.codeSbpCountryDocId));
      return {
        corrBankName: memberOf(body.corrBankId)?.memberNameRus,
        countryName: country?.countryName,
        codeE164: country?.codeE164,
        mask: country?.mask,
      };
    },
  });
  bank.document('incoming_transfer_sbp', {
    name: 'Входящий перевод по номеру телефона',
    sbp: true,
    model: 'sbpIncomingTransferDocument',
  });
};
