import type { DcDocumentRequest, DcField, DcFieldGroup } from '../../src/app/references/dc.types.ts';
import { Refusal, type Area, type BankDocument, type SentFile } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { isoDay, readable } from '../core/days.ts';
import { some } from '../core/lists.ts';
import { priced } from '../core/money.ts';
import type { Printed } from '../core/pdf.ts';
import { balanceAt } from '../data/history.ts';
import {
  branches,
  earlierReferences,
  templateGroups,
  templates,
  type Entry,
  type Template,
} from '../data/references.ts';

const docType = 'veltrane_document';
const maker = 'rest/personal/doc_maker';

type Entries = DcDocumentRequest['fieldGroups'];

/** A file in a field of a document. */
interface Scan extends SentFile {
  readonly id: string;
  /** "holder/1/scans" */
  readonly place: string;
}

interface PageRequest {
  filter: { dateFrom: string; dateTo: string };
  page: { number: number; size: number };
}

const placeOf = ({ name, index }: DcFieldGroup, field: DcField): string => `${name}/${index}/${field.name}`;

const scansOf = ({ attachments = [] }: BankDocument): Scan[] => attachments as Scan[];

function templateOf(kind: string): Template {
  const template = templates.find((one) => one.kind === kind);
  if (!template) throw new Refusal('Шаблон не найден', { status: 404 });
  return template;
}

const entryIn =
  (entries: Entries): Entry =>
  (group, field) =>
    entries.find(({ name }) => name === group)?.fields.find(({ name }) => name === field)?.value;

/** The form that follows from the entries, with them in it: each block at least once, and a copy for each that came. */
function filled(template: Template, customer: Customer, entries: Entries): Required<DcFieldGroup>[] {
  const blocks = template.form(customer, entryIn(entries)) as Required<DcFieldGroup>[];
  for (const { name, index, fields } of entries) {
    const block = blocks.find((one) => one.name === name);
    if (!block || !(index < block.maxCount)) throw new Refusal(`Лишний блок «${name}»`);
    const unknown = fields.find((field) => !block.fields.some((one) => one.name === field.name));
    if (unknown) throw new Refusal(`Неизвестное поле «${unknown.name}»`);
  }
  return blocks.flatMap((block, place) => {
    const copies = entries.filter(({ name }) => name === block.name);
    return (copies.length ? copies : [{ index: 0, fields: [] }]).map(({ index, fields }) => ({
      ...block,
      index,
      order: place + 1,
      fields: block.fields.map((field) => {
        const entered = field.readonly ? undefined : fields.find(({ name }) => name === field.name);
        return entered ? { ...field, value: entered.value } : field;
      }),
    }));
  });
}

/** An entry as people read it. */
function written({ type, value, componentType, dicItems }: DcField): string | undefined {
  const list = componentType === 'CONTEXT' ? branches : dicItems;
  if (list) return list.find(({ code }) => code === value)?.caption;
  if (type === 'LOGICAL') return value === 'true' ? 'Да' : 'Нет';
  return value?.toString().replace(/^(\d{4})-(\d\d)-(\d\d)T?/, '$3.$2.$1 ');
}

/** Files come later, and what the customer can't fill in is the bank's own business. */
function check({ caption, type, componentType, value, visible, mandatory, readonly, dicItems }: DcField): void {
  if (!visible || readonly || type === 'ATTACH') return;
  if (mandatory && (type === 'LOGICAL' ? value !== 'true' : !value)) throw new Refusal(`Заполните поле «${caption}»`);
  const list = componentType === 'CONTEXT' ? branches : dicItems;
  if (value && list && !list.some(({ code }) => code === value)) {
    throw new Refusal(`В поле «${caption}» нет такого значения`);
  }
}

/** References: certificates and applications that the customer orders by templates. */
export const references: Area = (bank) => {
  /** Every file that ever came: a copy names those of its original. */
  const stored: { customer: Customer; scan: Scan }[] = [];
  const store = (customer: Customer, place: string, file: SentFile): Scan => {
    const scan = { ...file, id: String(9001 + stored.length), place };
    stored.push({ customer, scan });
    return scan;
  };
  const named = (customer: Customer, place: string, ids: unknown): Scan[] =>
    [ids ?? []].flat().map((id) => {
      const found = stored.find((one) => one.customer === customer && one.scan.id === id);
      if (!found) throw new Refusal('Файл не найден');
      return { ...found.scan, place };
    });
  const find = (id: string, customer: Customer): BankDocument => {
    const document = bank.find(id, customer);
    if (document.docType !== docType) throw new Refusal('Документ не найден', { status: 404 });
    return document;
  };
  const formOf = ({ customer, body }: BankDocument) => filled(templateOf(body.kind), customer, body.fieldGroups);
  const fileFields = (blocks: Required<DcFieldGroup>[]) =>
    blocks.flatMap((block) =>
      block.fields.filter(({ type }) => type === 'ATTACH').map((one) => ({ ...one, place: placeOf(block, one) })),
    );

  /** The form as it was filled in, and what the bank adds about the account. */
  const print = (document: BankDocument): Printed[] => {
    const { customer, body, created, attachments = [] } = document;
    const { title, tellsBalance } = templateOf(body.kind);
    const account = ({ value }: DcField): string[][] => {
      const found = customer.products.find(({ id }) => id === value);
      if (!found) return [];
      const { number, currency } = found;
      const balance = [`Остаток на ${readable(created)}`, priced(balanceAt(customer, number, created), currency)];
      return [['Номер счёта', number], ...(tellsBalance?.(entryIn(body.fieldGroups)) ? [balance] : [])];
    };
    const tables = formOf(document).map(({ caption, fields }) => [
      [caption, ''],
      ...fields.flatMap((field) => {
        const text = field.visible && written(field);
        return [...(text ? [[field.caption ?? '', text]] : []), ...(field.name === 'account' ? account(field) : [])];
      }),
    ]);
    const files = attachments.map(({ name }) => name).join(', ');
    return [title, ...tables, ...(files ? [`Приложено: ${files}`] : [])];
  };
  bank.document(docType, { name: 'Справка или заявление', module: 'doc_maker', signedIn: 'doc_maker', print });

  const demo = bank.customers.find(({ login }) => login === 'demo')!;
  for (const { id, template, ...state } of earlierReferences(bank.now())) {
    const fieldGroups = Object.entries(template.sample).map(([name, values]) => ({
      name,
      index: 0,
      fields: Object.entries(values).map(([field, value]) => ({ name: field, value })),
    }));
    const document = bank.receive(id, docType, demo, { kind: template.kind, fieldGroups }, state);
    const scan = { field: 'file', name: 'Паспорт.pdf', type: 'application/pdf', bytes: new TextEncoder().encode(id) };
    document.attachments = fileFields(formOf(document)).map(({ place }) => store(demo, place, scan));
  }

  bank.get(`${maker}/template/groups`, () => templateGroups.map(({ code, caption }) => ({ code, caption })));
  bank.get(`${maker}/template/group/:code`, ({ params }) => {
    const group = templateGroups.find(({ code }) => code === params['code']);
    if (!group) throw new Refusal('Группа не найдена', { status: 404 });
    return group.templates.map(({ kind, title }) => ({ kind, title }));
  });

  bank.get(`${maker}/doc_by_template/:kind`, ({ customer, params }) => {
    const template = templateOf(params['kind']);
    return { templateId: template.kind, title: template.title, fieldGroups: filled(template, customer, []) };
  });
  bank.get(`${maker}/doc/:id/last_version`, ({ customer, params }) => {
    const document = find(params['id'], customer);
    const { kind, title } = templateOf(document.body.kind);
    const saved = (block: DcFieldGroup, field: DcField): DcField => {
      if (field.componentType === 'CONTEXT') {
        return { ...field, selectedItem: branches.find(({ code }) => code === field.value) };
      }
      if (field.type !== 'ATTACH') return field;
      const scans = scansOf(document).filter(({ place }) => place === placeOf(block, field));
      return { ...field, value: undefined, attach: some(scans.map(({ id, name }) => ({ id, fileName: name }))) };
    };
    const fieldGroups = formOf(document).map((block) => ({
      ...block,
      fields: block.fields.map((field) => saved(block, field)),
    }));
    return { templateId: kind, title, fieldGroups };
  });

  bank.post(`${maker}/doc/recalc`, ({ customer, body }) => {
    const { templateId, fieldGroups } = body<DcDocumentRequest>();
    const template = templateOf(templateId);
    return {
      fieldGroups: filled(template, customer, fieldGroups).map(({ name, index, visible, fields }) => ({
        name,
        index,
        visible,
        fields: fields.map(({ name, value, visible, dicItems, mandatory, readonly }) => {
          return { name, value, visible, dicItems, mandatory, readonly };
        }),
      })),
      absError: template.problem?.(entryIn(fieldGroups)),
    };
  });
  bank.post(`${maker}/field/context/search`, ({ body }) => {
    const text = (body()['fieldValue'] ?? '').toLowerCase();
    return branches.filter(({ caption, description }) => `${caption} ${description}`.toLowerCase().includes(text));
  });

  bank.post(maker, ({ customer, body, create }) => {
    const { id, templateId: kind, fieldGroups } = body<DcDocumentRequest>();
    const template = templateOf(kind);
    const blocks = filled(template, customer, fieldGroups);
    blocks.flatMap(({ fields }) => fields).forEach(check);
    const warningText = template.problem?.(entryIn(fieldGroups));
    if (warningText) return { warningText };
    const kept = fileFields(blocks).flatMap(({ place, value }) => named(customer, place, value));
    const created = create(docType, { kind, fieldGroups }, id);
    bank.find(created.id, customer).attachments = kept;
    return created;
  });
  bank.post(`${maker}/attach/:id/:group/:index/:field`, ({ customer, params: { id, group, index, field }, files }) => {
    const document = find(id, customer);
    const place = `${group}/${index}/${field}`;
    const file = files.find((one) => one.field === 'file');
    if (document.confirmed) throw new Refusal('Документ уже нельзя изменить');
    if (!fileFields(formOf(document)).some((one) => one.place === place)) throw new Refusal('Поле не принимает файлы');
    if (!file?.bytes.length) return { errorText: 'Файл пуст' };
    document.attachments = [...scansOf(document), store(customer, place, file)];
    return {};
  });

  bank.post('rest/personal/pageable/document/visual/page', ({ customer, body }) => {
    const { filter, page } = body<PageRequest>();
    const rows = bank
      .documents(customer, docType)
      .filter(({ created }) => isoDay(created) >= filter.dateFrom && isoDay(created) <= filter.dateTo)
      .slice(page.number * page.size, (page.number + 1) * page.size)
      .map((document) => {
        const { id, docNumber, docDate, createStamp, statusCaption } = bank.record(document) as Record<string, string>;
        const { kind, title } = templateOf(document.body.kind);
        return {
          ...{ id, kind, title, docNumber, docDate, createStamp },
          statusCaption: statusCaption.toUpperCase(),
          actions: document.confirmed ? ['copy'] : ['copy', 'update', 'delete'],
        };
      });
    return { list: some(rows) };
  });
};
