import { Refusal, type Area } from '../core/area.ts';
import { clientsOf, send } from '../core/clients.ts';
import { agreement, grouped, some } from '../core/lists.ts';
import { kopecks } from '../core/money.ts';
import { bank as own } from '../data/bank.ts';
import { banks } from '../data/banks.ts';
import { codeLists, fio, ndsTypes, organisations } from '../data/payment-order.ts';
import { payees, type Payee } from '../data/payees.ts';

interface Transfer {
  accId: string;
  amount: string;
  /** 1: to another bank; the others stay in this one. */
  corrDirection: string | number;
  corrType: string;
  corrAccNumber?: string;
  corrCardNumber?: string;
  /** Eleven digits. */
  corrPhone?: string;
  corrBankBik?: string;
  /** An account of the treasury. */
  corrBankRuAccId?: string;
  corrFullname?: string;
  corrFirstname?: string;
  corrSecondname?: string;
  corrLastname?: string;
  /** Who really pays, when it is somebody else. */
  factId?: string | number;
  description?: string;
}

const people = ['FL', 'IP', 'UL'];

/** Half a per cent to another bank, 30 to 1500 rubles. Nothing within the bank, and nothing to the budget. */
const fee = ({ amount, corrDirection, corrType }: Transfer): number =>
  Number(corrDirection) === 1 && people.includes(corrType)
    ? Math.min(1500_00, Math.max(30_00, Math.round(kopecks(amount) * 0.005)))
    : 0;

/** Refuses what would go nowhere. */
function checkOtherBank({ corrBankBik, corrAccNumber, corrBankRuAccId }: Transfer): void {
  const to = banks.find(({ bik }) => bik === corrBankBik);
  if (!to) throw new Refusal('Банк получателя не найден');
  if (!/^\d{20}$/.test(corrAccNumber ?? '')) throw new Refusal('Укажите счёт получателя');
  const accounts = [to.accounts ?? []].flat();
  if (accounts.length && !accounts.some(({ id }) => id === corrBankRuAccId)) {
    throw new Refusal('Укажите счёт казначейства');
  }
}

/** Ruble transfers to people, organisations and the budget. */
export const transfers: Area = (bank) => {
  /** Who gets a transfer within the bank. */
  const payee = ({ corrAccNumber, corrCardNumber, corrPhone }: Transfer): Payee => {
    const found = clientsOf(bank.customers).find(({ account, card, phone }) => {
      if (corrCardNumber) return card === corrCardNumber;
      return corrAccNumber ? account === corrAccNumber : !!corrPhone && phone === corrPhone;
    });
    if (!found) throw new Refusal('Клиент не найден', { errorCode: '1007' });
    return found;
  };
  const staysHere = ({ corrDirection }: Transfer): boolean => Number(corrDirection) !== 1;
  /** As the order names him, or as the bank knows him. */
  const payeeName = (transfer: Transfer): string => {
    const { corrFullname, corrFirstname, corrSecondname, corrLastname } = transfer;
    const name = corrFullname ?? [corrFirstname, corrSecondname, corrLastname].filter(Boolean).join(' ');
    return name || !staysHere(transfer) ? name : payee(transfer).name;
  };

  bank.document('doc_pay_transfer_rur', {
    name: 'Перевод в рублях',
    order: {
      path: 'rest/personal/document/create/pay_transfer_rur',
      form: ({ customer }) => ({
        accIdProducts: grouped(customer.payers('RUR')),
        docSettings: bank.docSettings({
          SHOW_PHONE_DIRECTION: '1',
          'AMOUNT_NUMBER/MIN_VALUE': '1',
          'AMOUNT_NUMBER/MAX_VALUE': '1000000',
          'DESCRIPTION_BY_CONTO/DESCRIPTION': 'Перевод средств',
          FZ_58H_BEGIN_DATE: '2025-10-01',
          ...agreement(),
        }),
      }),
      fee,
      check: (transfer: Transfer, customer) => {
        if (staysHere(transfer)) payee(transfer);
        else checkOtherBank(transfer);
        if (!kopecks(transfer.amount)) throw new Refusal('Укажите сумму перевода');
        if (customer.balance(transfer.accId) < kopecks(transfer.amount) + fee(transfer)) {
          throw new Refusal('Недостаточно средств');
        }
      },
    },
    execute: ({ id, docType, body }, customer) => {
      const { accId, amount, corrBankBik, corrAccNumber } = body as Transfer;
      const other = corrBankBik === own.bik ? corrAccNumber : undefined;
      const account = staysHere(body) ? payee(body).account : other;
      send(
        bank.customers,
        customer,
        { accId, amount: kopecks(amount), account },
        {
          details: body.description || 'Перевод в рублях',
          subcategory: body.corrInn === customer.person.inn ? 'Себе' : undefined,
          partner: payeeName(body),
          commission: fee(body),
          document: { id, docType },
        },
      );
    },
    record: ({ body }) => (body.factId ? { is3rdPay: '1' } : {}),
    model: 'payTransferRurDocument',
    display: ({ body }) => ({
      corrFullname: payeeName(body),
      corrBankName: banks.find(({ bik }) => bik === body.corrBankBik)?.name ?? own.name,
    }),
  });

  for (const [name, list] of Object.entries(codeLists)) bank.service(name, () => some(list));
  bank.service('ru_rko_nds_type', () => ndsTypes);

  const suggestions = 'rest/personal/dadata/suggestions/suggestions/api/4_1/rs/suggest';
  bank.post(`${suggestions}/fio`, ({ body }) => {
    const { query = '', parts, count } = body<{ query?: string; parts: string[]; count: number }>();
    const part = parts[0].toLowerCase();
    const found = fio[part].filter((name) => name.toLowerCase().startsWith(query.toLowerCase()));
    return { suggestions: some(found.slice(0, count).map((name) => ({ value: name, data: { [part]: name } }))) };
  });
  bank.post(`${suggestions}/party`, ({ body }) => {
    const { query = '', count } = body<{ query?: string; count: number }>();
    const known = [...organisations, ...payees.filter(({ kind }) => kind === 'ul')];
    const found = known.filter(({ inn }) => query && inn.startsWith(query)).slice(0, count);
    return {
      suggestions: some(
        found.map(({ inn, kpp, name }) => ({ value: name, data: { inn, kpp, name: { short_with_opf: name } } })),
      ),
    };
  });
};
