import { file, Refusal, type Area, type BankDocument } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';
import { isoDay, stamp, withPoints } from '../core/days.ts';
import { some } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { png } from '../core/pictures.ts';
import { convert } from '../core/rates.ts';
import { workbook } from '../core/workbook.ts';
import { earlierDocumentsOf, received } from '../data/earlier-documents.ts';
import { painter, pictures, spendingOf, type Spending } from '../data/spending.ts';

/** The id under which the statistics list the bank's own documents. */
const OWN = 'bank_documents';

interface ReportRequest {
  beginDate: string;
  endDate: string;
  type: string;
  filter: {
    onlyDebit?: boolean;
    onlyCredit?: boolean;
    categories?: readonly string[];
    subCategories?: readonly string[];
    sumFrom?: number;
    sumTo?: number;
  };
  productIdList?: readonly string[];
}

/** Between two days, both included, written "2027-03-05" or "20270305", with or without a time. */
const during = (date: Date, begin: string, end: string): boolean => {
  const [from, to] = [begin, end].map((text) => text.slice(0, text.includes('-') ? 10 : 8).replaceAll('-', ''));
  const day = isoDay(date).replaceAll('-', '');
  return day >= from && day <= to;
};

/** The app shows ids as it gets them: they are made of the words they stand for. */
const idOf = (...names: readonly string[]): string => names.join('/');

const categoryId = ({ category }: Spending): string => idOf(category);
const subcategoryId = ({ category, subcategory = category }: Spending): string => idOf(category, subcategory);

/** Money that stays with the customer is neither spent nor earned. Its commission is. */
const ignored = ({ category, subcategory = '' }: Spending): boolean =>
  category === 'Переводы' && ['Себе', 'Вклады', 'Обмен валюты'].includes(subcategory);
const counted = (operation: Spending): boolean => operation.status !== '2' && !operation.unmoved && !ignored(operation);

const totals = (operations: readonly Spending[]) => {
  const sum = (sign: 1 | -1) =>
    operations
      .filter((operation) => counted(operation) && operation.amount * sign > 0)
      .reduce((all, { rubles }) => all + Math.abs(rubles), 0);
  return { amountDebit: decimal(sum(-1)), amountCredit: decimal(sum(1)) };
};

const byKey = (operations: readonly Spending[], key: (operation: Spending) => string) => [
  ...Map.groupBy(operations, key),
];

function transaction(operation: Spending): object {
  const { id, document, type, amount, rubles, currency, partner, details, place } = operation;
  const source = document && document.docType !== 'card_operation' ? OWN : 'cards';
  return {
    id,
    tranCode: document?.id ?? id,
    tranType: type,
    ...(operation.unmoved
      ? { datasourceExtRef: 'last_document' }
      : { datasourceExtRef: source, isTranDebit: String(amount < 0) }),
    tranStatus: operation.status ?? '0',
    productId: operation.productId,
    amountRur: decimal(Math.abs(rubles)),
    amountCurr: decimal(Math.abs(amount)),
    tranCurr: currency,
    tranDate: stamp(operation.date),
    corrName: partner,
    corrImageRef: pictures[partner ?? ''],
    description: details,
    address: place || undefined,
    ...(ignored(operation) && { statIgnore: 'true' }),
  };
}

/** The history of operations: with spending statistics, or the documents alone. */
export const operations: Area = (bank) => {
  for (const customer of bank.customers) {
    for (const [index, document] of earlierDocumentsOf(customer.login).entries()) {
      bank.receive(String(8801 + index), document.docType, customer, document.body, received(document));
    }
  }
  const more = new Map(bank.customers.map((customer) => [customer, spendingOf(customer.login)]));

  /** Movements of money as their documents stand now, and those documents that have moved none. */
  const spending = (customer: Customer): Spending[] => {
    const documents = new Map(bank.documents(customer).map((document) => [document.id, document]));
    const status = (document?: BankDocument) => {
      if (!document || ['end', 'gis_notify'].includes(document.status)) return '0';
      return ['decline', 'cancel'].includes(document.status) ? '2' : '1';
    };
    const moved = customer.operations.map((operation): Spending => {
      const document = documents.get(operation.document?.id ?? '');
      return { ...operation, status: status(document) };
    });
    const sumOf = (document: BankDocument): number => {
      const { payAmount, amount, exchangeAmount } = bank.record(document) as Record<string, string | undefined>;
      return kopecks(payAmount ?? amount ?? exchangeAmount);
    };
    const known = new Set(customer.operations.map(({ document }) => document?.id));
    const unmoved = [...documents.values()]
      .filter(
        (document) =>
          !known.has(document.id) &&
          document.confirmed &&
          customer.products.some((product) => product.id === String(document.body.accId)) &&
          status(document) !== '0' &&
          sumOf(document) > 0,
      )
      .map((document): Spending => {
        const { id, docType, created: date, body } = document;
        const { id: productId, currency } = customer.products.find((product) => product.id === String(body.accId))!;
        const amount = docType === 'doc_sbp_request_pull' ? sumOf(document) : -sumOf(document);
        const rubles = convert(amount, currency, 'RUB');
        const { docName: details } = bank.record(document) as { docName: string };
        const subcategory = ['doc_pay_selffree', 'doc_pay_selfconv'].includes(docType) ? 'Себе' : undefined;
        const own = { id: `d${id}`, document: { id, docType }, type: docType, date, productId, currency, details };
        const state = { status: status(document), unmoved: true } as const;
        return { ...own, ...state, amount, rubles, category: 'Переводы', subcategory, partner: body.corrBrandname };
      });
    return [...more.get(customer)!, ...unmoved, ...moved];
  };

  bank.get('rest/personal/pfm/datasource_extref', () => OWN);

  const [categoryColour, subcategoryColour, payeeColour] = [painter(), painter(), painter()];
  bank.post('rest/personal/pfm/stat', ({ customer, body }) => {
    const { beginDate, endDate, products } = body<{ beginDate: string; endDate: string; products?: string[] }>();
    const all = spending(customer).filter(
      ({ date, productId }) => during(date, beginDate, endDate) && (!products || products.includes(productId)),
    );
    const statistic = byKey(all, categoryId).map(([id, operations]) => {
      const [{ category }] = operations;
      const items = byKey(operations, subcategoryId).map(([id, own]) => ({
        subCategory: { id, caption: own[0].subcategory ?? category, color: subcategoryColour(id) },
        ...totals(own),
        transactions: some(
          own.map((one) => ({ ...transaction(one), corrColor: payeeColour(one.partner ?? one.details) })),
        ),
      }));
      const look = { color: categoryColour(id), imageRef: pictures[category] };
      return { category: { id, caption: category, ...look }, ...totals(operations), items: some(items) };
    });
    return { statistic: some(statistic) };
  });

  const letters = 'mail2bank';
  bank.post('rest/personal/last_documents/doc_types', ({ customer, query, body }) => {
    const { dateFrom, dateTo, accId, docTypes } = body<{
      dateFrom: string;
      dateTo: string;
      accId?: string;
      docTypes?: { docType: string; ignore?: boolean }[];
    }>();
    const statuses = query['list_of_statuses'].split(';');
    const unwanted = [letters, ...(docTypes ?? []).filter(({ ignore }) => ignore).map(({ docType }) => docType)];
    const documents = bank
      .documents(customer)
      .filter(
        ({ docType, status, created, body }) =>
          statuses.includes(status) &&
          !unwanted.includes(docType) &&
          during(created, dateFrom, dateTo) &&
          (!accId || String(body.accId) === accId),
      )
      .slice(0, Number(query['number_of_entries']));
    const names = new Map(earlierDocumentsOf(customer.login).map(({ model, name }) => [model, name]));
    return {
      lastDocument: some(
        documents.map((document) => {
          const record = bank.record(document) as Record<string, unknown>;
          return {
            ...record,
            name: names.get(document.model ?? '') ?? record['docName'],
            additionalInfo: record['additionalInfo'] ?? record['corrFullname'] ?? record['corrPam'],
            docInfo: record['corrBrandname'],
            docDate: withPoints(isoDay(document.created)),
            declineDate: record['declineStamp'],
            systemStatus: document.status,
            status: record['statusCaption'],
          };
        }),
      ),
    };
  });

  const report = (customer: Customer, { beginDate, endDate, filter, productIdList }: ReportRequest) =>
    spending(customer).filter((operation) => {
      const { date, productId, amount } = operation;
      const sum = Math.abs(amount);
      return (
        during(date, beginDate, endDate) &&
        (!productIdList || productIdList.includes(productId)) &&
        (!filter.onlyDebit || amount < 0) &&
        (!filter.onlyCredit || amount > 0) &&
        (!filter.categories?.length || filter.categories.includes(categoryId(operation))) &&
        (!filter.subCategories?.length || filter.subCategories.includes(subcategoryId(operation))) &&
        (filter.sumFrom === undefined || sum >= kopecks(filter.sumFrom)) &&
        (filter.sumTo === undefined || sum <= kopecks(filter.sumTo))
      );
    });
  const head = ['Дата', 'Категория', 'Описание', 'Сумма', 'Валюта'];
  bank.post('rest/personal/pfm/transactions/report', ({ customer, body }) => {
    const request = body<ReportRequest>();
    const rows = report(customer, request).map(({ date, category, details, amount, currency }) => {
      return [date.toLocaleDateString('ru'), category, details, decimal(amount), currency];
    });
    if (request.type !== 'csv') return workbook([head, ...rows], 'Операции');
    const line = (cells: readonly string[]) => cells.map((cell) => `"${cell.replaceAll('"', '""')}"`).join(';');
    return file([head, ...rows].map(line).join('\r\n'), 'text/csv; charset=utf-8');
  });
  bank.post('rest/personal/pfm/report/send/email', ({ body }) => {
    const { email } = body<{ reportRequest: ReportRequest; email: string }>();
    if (email.endsWith('.invalid')) throw new Refusal('Адрес не принимает почту');
    return {};
  });

  /** A plain disc in the colour at the end of its name. */
  bank.get('rest/public/pfm/image', ({ query }) => {
    const [, ...parts] = /(..)(..)(..)$/.exec(query['requestPath']) ?? [];
    const [red, green, blue] = parts.map((part) => parseInt(part, 16));
    const picture = png(64, 64, (x, y) => [red, green, blue, Math.hypot(x - 31.5, y - 31.5) < 32 ? 1 : 0]);
    return file(picture, 'image/png');
  });
};
