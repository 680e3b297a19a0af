import { Refusal, type Area, type BankDocument, type Call } from '../core/area.ts';
import { readable } from '../core/days.ts';
import { agreement, some } from '../core/lists.ts';
import { kopecks, priced } from '../core/money.ts';
import { pdf } from '../core/pdf.ts';
import { fullName } from '../core/products.ts';

/** Rubles that one payment may take from an account. */
const LIMIT = '300000.00';

/** What the print of a document tells, and the members of its record that know it. */
const printed: readonly (readonly [caption: string, ...members: string[]])[] = [
  ['Счёт', 'accNumber'],
  ['Получатель', 'corrFullname', 'corrPam', 'serviceName'],
  ['ИНН получателя', 'corrInn'],
  ['Телефон получателя', 'corrPhone'],
  ['Счёт получателя', 'corrAccNumber'],
  ['Банк получателя', 'corrBankName'],
  ['УИН', 'uin'],
  ['Назначение', 'description'],
  ['Сумма', 'payAmount', 'amount'],
  ['Комиссия', 'comissionAmount', 'commissionAmount'],
  ['Состояние', 'statusCaption'],
];

const period = (limitPeriodId: string, caption: string) => ({ limitPeriodId, caption });

/** Documents by id, their print, attachments, e-mail and limits. */
export const documents: Area = (bank) => {
  /** The documents of that type alone. A commission has a row of its own in the history, and leads to its payment. */
  const looked = ({ customer, query }: Call): BankDocument[] => {
    const { doc_ids: ids = '', doc_type: docType = '' } = query;
    const documents = ids.split(';').map((id) => bank.look(id, customer));
    const type = docType.replace(/_commission$/, '');
    if (documents.some(({ docType }) => docType !== type)) throw new Refusal('Документ не найден', { status: 404 });
    return documents;
  };
  bank.get('rest/personal/document/byid', (call) => ({
    [call.query['doc_type']]: some(looked(call).map((document) => bank.record(document))),
  }));
  bank.get('rest/personal/document/visual/byid', (call) => {
    const documents = looked(call);
    return { [bank.model(documents[0])]: some(documents.map((document) => bank.record(document))) };
  });

  bank.get('rest/personal/print/pdf', ({ customer, query }) => {
    const papers = query['doc_ids'].split(/[;,]/).map((id) => {
      const document = bank.find(id, customer);
      const record = bank.record(document) as Record<string, string | undefined>;
      const rows = printed.flatMap(([caption, ...members]) => {
        const member = members.find((name) => record[name]);
        if (!member) return [];
        const value = record[member]!;
        return [[caption, /amount$/i.test(member) ? priced(kopecks(value), record['accCurrIso']) : value]];
      });
      return [
        [
          ['Документ', `№ ${id}`],
          ['Вид', record['docName']!],
          ['Дата', readable(document.created)],
          ['Клиент', fullName(customer.person)],
          ...rows,
        ],
        ...bank.print(document),
      ];
    });
    return pdf('Электронный документ', ...papers.flat());
  });
  bank.post('rest/personal/print_form/send/email', ({ customer, body }) => {
    const { documentId, address } = body();
    bank.find(documentId, customer);
    return address.endsWith('.invalid') ? { errorText: 'Адрес не принимает почту' } : {};
  });

  /** Files for a document, or for a template that has been saved with them. */
  bank.post('rest/personal/attachment', ({ customer, body, files }) => {
    const { id } = body();
    const target = customer.templates.find((template) => template.id === id) ?? bank.find(id, customer);
    target.attachments = [...(target.attachments ?? []), ...files];
    return {};
  });
  bank.delete('rest/personal/delete/document/:id', ({ customer, params: { id } }) => {
    const payer = customer.payerDocuments.findIndex((document) => document.id === id);
    if (payer < 0) bank.remove(bank.find(id, customer));
    else customer.payerDocuments.splice(payer, 1);
  });

  const limits = new Map<string, string>();
  const requests = 'rest/personal/request/process';
  bank.post(`${requests}/check_limits_acc`, ({ customer, body }) => {
    const { id } = customer.product(body().accId);
    return { currentLimit: limits.get(id) ?? LIMIT, limitErrText: 'limit has been exceeded' };
  });
  bank.get(`${requests}/receive_limits_acc`, ({ customer, query }) => {
    const { id, currencyCode } = customer.product(query['accId']);
    return [{ accId: id, limitPeriodId: '1', limit: limits.get(id) ?? LIMIT, currency: currencyCode }];
  });
  bank.document('update_limits_acc', {
    name: 'Изменение лимита по счёту',
    order: {
      path: `${requests}/update_limits_acc`,
      form: () => ({ docSettings: bank.docSettings(agreement()) }),
      edits: true,
    },
    execute: ({ body }, customer) => void limits.set(customer.product(body.accId).id, body.limit),
  });
  bank.service('acc_limit_period', () => [period('1', 'На одну операцию'), period('2', 'На день')]);
  bank.service('acc_limit_type', () => [{ limitTypeId: '1', caption: 'Платежи и переводы' }]);
  bank.service('acc_limit_max_value', () => [
    { periodId: '1', currency: '810', maxLimit: LIMIT },
    { periodId: '2', currency: '810', maxLimit: '1000000.00' },
  ]);
};
