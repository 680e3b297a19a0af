import { Refusal, type Answer, type Bank, type Call, type DocumentKind } from './area.ts';
import { fresh } from './documents.ts';
import { decimal } from './money.ts';

/** Answers everything that the app asks at the endpoint of a kind: `OrderForm` tells what. */
export function takeOrders(bank: Bank, docType: string, { order }: DocumentKind): void {
  if (!order) return;
  const { path, form, fee, check, edits } = order;
  const commission = ({ customer, body }: Call): Answer => ({ amount: decimal(fee?.(body(), customer) ?? 0) });

  bank.post(path, (call) => {
    const { customer, query, create } = call;
    const { id, ...body } = call.body();
    if (query['mode'] === 'products' || !Object.keys(body).length) return form(call);
    if (query['mode'] === 'commission') return commission(call);
    if (id && !edits) {
      const template = customer.template(id);
      if (template.docType !== docType) throw new Refusal('Это шаблон другого платежа');
      template.body = bank.fields(fresh(id, docType, customer, body));
      return { id, docType };
    }
    check?.(body, customer);
    return create(docType, body, id);
  });
  bank.get(`${path}/info/products`, form);
  bank.get(`${path}/info/setup`, form);
  bank.post(`${path}/info/commission`, commission);
}
