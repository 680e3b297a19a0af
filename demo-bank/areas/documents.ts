import { Refusal, type Area, type Call } from '../core/area.ts';
import { pdf } from '../core/pdf.ts';

/** Rubles that one payment may take from an account. */
const LIMIT = '300000.00';

const period = (limitPeriodId: string, caption: string) => ({ limitPeriodId, caption });

/** Documents by id, their print, attachments, e-mail and limits. */
export const documents: Area = (bank) => {
  const find = ({ customer }: Call, id: string) => {
    const document = bank.documents(customer).find((one) => one.id === String(id));
    if (!document) throw new Refusal('Документ не найден');
    return document;
  };
  const byId = ({ customer, query }: Call) => {
    const found = query['doc_ids'].split(';').map((id) => bank.record(id, customer));
    return { [query['doc_type']]: found.length > 1 ? found : found[0] };
  };
  bank.get('rest/personal/document/byid', byId);
  bank.get('rest/personal/document/visual/byid', byId);

  bank.get('rest/personal/print/pdf', (call) => {
    const printed = call.query['doc_ids'].split(';').map((id) => {
      const { docType, created, confirmed } = find(call, id);
      const { docName, amount, payAmount } = bank.record(id, call.customer) as Record<string, string | undefined>;
      return [
        ['Документ', `№ ${id}`],
        ['Вид', docName ?? docType],
        ['Дата', created.toLocaleString('ru')],
        ['Сумма', payAmount ?? amount ?? ''],
        ['Состояние', confirmed ? 'Подтверждён' : 'Не подтверждён'],
      ];
    });
    return pdf('Электронный документ', ...printed);
  });
  bank.post('rest/personal/print_form/send/email', (call) => {
    const { documentId, address } = call.body();
    find(call, documentId);
    return address.endsWith('.invalid') ? { errorText: 'Адрес не принимает почту' } : {};
  });

  bank.post('rest/personal/attachment', (call) => {
    const document = find(call, call.body().id);
    document.attachments = [...(document.attachments ?? []), ...call.files];
    return {};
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
  bank.get(`${requests}/update_limits_acc/info/setup`, () => ({
    docSettings: { name: 'AGREE_RULES/ENABLED', value: '0' },
  }));
  bank.post(`${requests}/update_limits_acc`, ({ body, create }) => create('update_limits_acc', body()));
  bank.document('update_limits_acc', {
    name: 'Изменение лимита по счёту',
    execute: ({ body }, customer) => void limits.set(customer.product(body.accId).id, body.limit),
  });
  bank.service('acc_limit_period', () => [period('1', 'На одну операцию'), period('2', 'На день')]);
  bank.service('acc_limit_type', () => [{ limitTypeId: '1', caption: 'Платежи и переводы' }]);
  bank.service('acc_limit_max_value', () => [
    { periodId: '1', currency: '810', maxLimit: LIMIT },
    { periodId: '2', currency: '810', maxLimit: '1000000.00' },
  ]);
};
