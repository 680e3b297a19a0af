import { Refusal, file, type Area, type Call, type SentFile } from '../core/area.ts';
import { clientsOf } from '../core/clients.ts';
import { schedule } from '../core/credit.ts';
import type { Customer } from '../core/customer.ts';
import { readable, withPoints } from '../core/days.ts';
import { some } from '../core/lists.ts';
import { pdf } from '../core/pdf.ts';
import { bank as own } from '../data/bank.ts';
import { payees, type Payee } from '../data/payees.ts';

/** The customer: picture, correspondents, devices, payment schedule. */
export const customer: Area = (bank) => {
  const pictures = new Map<Customer, SentFile>();

  bank.get('rest/personal/user_image', ({ customer }) => {
    const picture = pictures.get(customer);
    return picture && file(picture.bytes, picture.type || 'image/jpeg');
  });
  bank.post('rest/personal/user_image', ({ customer, files: [picture] }) => {
    if (!picture) throw new Refusal('Нет файла');
    pictures.set(customer, picture);
    return { link: `rest/personal/user_image?id=${customer.person.id}` };
  });
  bank.delete('rest/personal/user_image', ({ customer }) => {
    pictures.delete(customer);
  });

  /** The phone in hand stands first. */
  bank.get('rest/personal/pin/devices', ({ customer: { devices } }) => ({
    deviceList: some(
      devices
        .toSorted((one, other) => other.lastLogin.getTime() - one.lastLogin.getTime())
        .map(({ id, name, lastLogin }) => ({ id, name, lastLoginTime: readable(lastLogin) })),
    ),
  }));
  const forget = ({ devices }: Customer, ids: readonly string[]) => {
    devices.splice(0, devices.length, ...devices.filter(({ id }) => !ids.map(String).includes(id)));
  };
  bank.delete('rest/personal/pin/device/remove/:id', ({ customer, params }) => forget(customer, [params['id']]));
  bank.post('rest/personal/pin/remove/devices', ({ customer, body }) => {
    const { deviceList } = body<{ deviceList: { id: string }[] }>();
    forget(
      customer,
      deviceList.map(({ id }) => id),
    );
  });

  const plan = ({ customer, query }: Call) => {
    const product = customer.product(query['account_id']);
    const terms = customer.credits.get(product.id);
    if (!terms) throw new Refusal('У продукта нет графика платежей');
    return { product, ...schedule(terms) };
  };
  bank.get('rest/personal/payment_schedule', (call) => {
    const { product, factPays, planPays } = plan(call);
    return { factPays: some(factPays), planPays: some(planPays), currency: { code: product.currencyCode } };
  });
  bank.get('rest/personal/payment_schedule/print', (call) => {
    const { product, factPays, planPays } = plan(call);
    const rows = [...factPays, ...planPays].map(({ payDate, amount, principal, percent, rest }) => [
      withPoints(payDate),
      amount,
      principal,
      percent,
      rest,
    ]);
    return pdf('График платежей', product.info, [
      ['Дата', 'Платёж, ₽', 'Основной долг, ₽', 'Проценты, ₽', 'Остаток, ₽'],
      ...rows,
    ]);
  });

  const known = (payee?: Payee): object => {
    if (!payee) return {};
    const { kind, name, inn, kpp, account } = payee;
    const [surname, firstname, patronymic] = name.replace(/^ИП /, '').split(' ');
    return {
      ...(kind !== 'ul' && { corrFirstname: surname, corrSecondname: firstname, corrLastname: patronymic }),
      corrFullname: name,
      intName: name,
      corrInn: inn,
      corrKpp: kpp,
      corrBankBik: own.bik,
      corrAccNumber: account,
    };
  };
  const person = (isMeant: (payee: Payee) => boolean): object => {
    const found = clientsOf(bank.customers).find((payee) => payee.kind === 'fl' && isMeant(payee));
    if (!found) throw new Refusal('Клиент не найден', { errorCode: '1007' });
    return known(found);
  };
  bank.get('rest/personal/other_corr/acc', ({ query }) => person(({ account }) => account === query['account_number']));
  bank.get('rest/personal/other_corr/card', ({ query }) => person(({ card }) => card === query['card_number']));
  bank.get('rest/personal/other_corr/phone', ({ query }) => person(({ phone }) => phone === query['phoneNumber']));
  bank.get('rest/personal/corr_info/search', ({ query }) =>
    known(
      payees.find(
        ({ kind, account, card }) =>
          kind !== 'fl' && (account === query['account_number'] || (card && card === query['card_number'])),
      ),
    ),
  );

  bank.get('rest/personal/document/list', ({ customer, query }) => {
    if (query['doc_type'] !== 'client_corr') throw new Refusal('Нет такого списка документов');
    // Each customer has written down some of them.
    const listed = payees.filter((_, index) => (index + bank.customers.indexOf(customer)) % 2 === 0);
    const corrDicElement = listed
      .slice(0, Number(query['limit'] ?? listed.length))
      .map(({ kind, name, inn, kpp, account }) => ({
        fullname: name,
        inn,
        kpp,
        status: 'end',
        corrType: kind.toUpperCase(),
        accList: { accNumber: account, bankBik: own.bik, bankName: own.name },
      }));
    return { corrDicElement: some(corrDicElement) };
  });
};
