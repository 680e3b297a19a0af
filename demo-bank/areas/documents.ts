import { Refusal, type Area } from '../core/area.ts';

/** Documents by id, their print, attachments, e-mail and limits. */
export const documents: Area = (bank) => {
  bank.get('rest/personal/document/byid', ({ customer, query }) => {
    const found = query['doc_ids'].split(';').map((id) => bank.record(id, customer));
    return { [query['doc_type']]: found.length > 1 ? found : found[0] };
  });

  bank.post('rest/personal/attachment', ({ customer, files, body }) => {
    const document = bank.documents(customer).find(({ id }) => id === body().id);
    if (!document) throw new Refusal('Документ не найден');
    document.attachments = [...(document.attachments ?? []), ...files];
    return {};
  });
};
