import type { DcDocumentRequest, DcFieldGroup } from '../../src/app/info/dc.types.ts';
import { Refusal, type Area, type BankDocument } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { day } from '../core/days.ts';
import { some } from '../core/lists.ts';
import { earlierReferences, formOf, searchBranches, templateGroups } from '../data/references.ts';

const docType = 'veltrane_document';
const pageSize = 15;

const told = ({ id, status, body }: BankDocument) => ({
  ...body,
  id,
  status,
  actions: status === 'new' ? ['copy', 'update', 'delete'] : ['copy'],
});

const titleOf = (kind: string) =>
  templateGroups.flatMap(({ templates }) => templates).find((template) => template.kind === kind)?.title;

const valuesOf = ({ fieldGroups }: DcDocumentRequest) =>
  Object.fromEntries(fieldGroups.flatMap(({ fields }) => fields.map(({ name, value }) => [name, value])));

/** The form with what was entered, block by block. */
function filled(kind: string, customer: Customer, { fieldGroups }: DcDocumentRequest): DcFieldGroup[] {
  const forms = formOf(kind, customer, valuesOf({ templateId: kind, fieldGroups }));
  return fieldGroups.flatMap(({ name, index, fields }) => {
    const form = forms.find((one) => one.name === name);
    if (!form) return [];
    const value = (field: string) => fields.find((one) => one.name === field)?.value;
    return [{ ...form, index, fields: form.fields?.map((one) => ({ ...one, value: value(one.name) ?? one.value })) }];
  });
}

/** What was sent has to fit the form that follows from it. */
function check(kind: string, customer: Customer, request: DcDocumentRequest): void {
  for (const { fields = [] } of filled(kind, customer, request)) {
    for (const { caption, type, value, visible, mandatory, readonly } of fields) {
      const isMissing = visible && mandatory && !readonly && type !== 'ATTACH' && !value;
      if (isMissing) throw new Refusal(`Заполните поле «${caption}»`);
    }
  }
}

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

  const maker = 'rest/personal/doc_maker';
  bank.get(`${maker}/doc_by_template/:kind`, ({ customer, params: { kind } }) => ({
    templateId: kind,
    title: titleOf(kind),
    fieldGroups: formOf(kind, customer).map((group) => ({ ...group, index: 0 })),
  }));
  bank.get(`${maker}/doc/:id/last_version`, ({ customer, params }) => {
    const { kind, title, fieldGroups } = bank.find(params['id'], customer).body;
    const groups = fieldGroups ?? formOf(kind, customer).map(({ name }) => ({ name, index: 0, fields: [] }));
    return { templateId: kind, title, fieldGroups: filled(kind, customer, { templateId: kind, fieldGroups: groups }) };
  });
  bank.post(`${maker}/doc/recalc`, ({ customer, body }) => {
    const request = body<DcDocumentRequest>();
    return { fieldGroups: filled(request.templateId, customer, request) };
  });
  bank.post(maker, ({ customer, body, create }) => {
    const { id, templateId: kind, fieldGroups } = body<DcDocumentRequest>();
    check(kind, customer, { templateId: kind, fieldGroups });
    const today = day(0);
    const told = {
      kind,
      title: titleOf(kind),
      docDate: today,
      createStamp: `${today}T${bank.now().toTimeString().slice(0, 8)}`,
    };
    const saved = create(
      docType,
      { ...told, docNumber: '6001', statusCaption: 'В ОБРАБОТКЕ', fieldGroups },
      id ? String(id) : undefined,
    );
    return saved;
  });
  bank.post(`${maker}/attach/:id/:group/:index/:field`, ({ customer, params, files }) => {
    const document = bank.find(params['id'], customer);
    if (files.some(({ bytes }) => !bytes.length)) return { errorText: 'Файл пуст' };
    document.attachments = [...(document.attachments ?? []), ...files];
    return {};
  });
  bank.post(`${maker}/field/context/search`, ({ body }) => searchBranches(body()['fieldValue'] ?? ''));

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
