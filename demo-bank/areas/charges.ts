import type { Area } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { some } from '../core/lists.ts';
import { chargesOf, documentTypes, payerOf, type PayerDocument } from '../data/charges.ts';

/** Government charges and payer documents. */
export const charges: Area = (bank) => {
  const payers = new Map(bank.customers.map((one) => [one, payerOf(one.login, one.person.inn)]));
  const open = new Map(bank.customers.map((one) => [one, chargesOf(one.login, one.person.inn)]));
  const documentsOf = (customer: Customer): PayerDocument[] => payers.get(customer) ?? [];
  let lastId = 6100;

  bank.get('rest/personal/gis_gmp/invoices', ({ customer }) => ({ docs: some(open.get(customer) ?? []) }));
  bank.get('rest/personal/gis_gmp/identity_docs', () => ({ docs: documentTypes }));
  bank.get('rest/personal/gis_gmp/payer', ({ customer }) => ({
    id: customer.person.id,
    docs: some(
      documentsOf(customer).map((document) => {
        const type = documentTypes.find(({ id }) => id === document.identityDocType);
        return { ...document, name: type?.name, groupName: type?.groupName };
      }),
    ),
  }));
  bank.post('rest/personal/gis_gmp/change_payer_details', ({ customer, body }) => {
    for (const { id, ...fields } of body<{ docs: PayerDocument[] }>().docs) {
      const known = documentsOf(customer).find((document) => document.id === id);
      if (known) Object.assign(known, fields);
      else documentsOf(customer).push({ id: String(++lastId), ...fields });
    }
    return {};
  });
  bank.put('rest/personal/gis_gmp/document/create/doc_invoice_sbp/gis_accept', ({ customer, query }) => {
    customer.sbpGisAccept = query['accept'] === 'true';
  });
  bank.delete('rest/personal/delete/document/:id', ({ customer, params }) => {
    payers.set(
      customer,
      documentsOf(customer).filter(({ id }) => id !== params['id']),
    );
  });
};
