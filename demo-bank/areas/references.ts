import type { Area, BankDocument } from '../core/area.ts';
import { some } from '../core/lists.ts';
import { earlierReferences, templateGroups } from '../data/references.ts';

const docType = 'veltrane_document';
const pageSize = 15;

const told = ({ id, status, body }: BankDocument) => ({
  ...body,
  id,
  status,
  actions: status === 'new' ? ['copy', 'update', 'delete'] : ['copy'],
});

/** References: certificates and applications that the customer orders by templates. */
export const references: Area = (bank) => {
  bank.document(docType, { name: 'Справка', module: 'doc_maker' });
  for (const customer of bank.customers) {
    if (customer.login !== 'demo') continue;
    earlierReferences().forEach(({ status, ...body }, index) => {
      bank.receive(String(7100 + index), docType, customer, body, { status, created: new Date(body.createStamp) });
    });
  }

  bank.get('rest/personal/doc_maker/template/groups', () =>
    templateGroups.map(({ code, caption }) => ({ code, caption })),
  );
  bank.get('rest/personal/doc_maker/template/group/:code', ({ params }) =>
    some([...(templateGroups.find(({ code }) => code === params['code'])?.templates ?? [])]),
  );

  bank.post('rest/personal/pageable/document/visual/page', ({ customer, body }) => {
    const { filter, page } = body<{
      filter: { dateFrom: string; dateTo: string };
      page: { number: number; size: number };
    }>();
    const found = bank
      .documents(customer, docType)
      .map(told)
      .filter(({ docDate }) => docDate >= filter.dateFrom && docDate <= filter.dateTo)
      .sort((one, other) => (one.docDate < other.docDate ? 1 : -1));
    const from = page.number * pageSize;
    return { list: some(found.slice(from, from + pageSize)) };
  });
};
