import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { ProductsService } from '@app/accounts/products.service';
import type { TransactionAnswer } from './operations-answer.types';
import { OperationsService, OperationsView } from './operations.service';
import { OperationsStore } from './operations-store.service';

const post = vi.fn();
const getSettingValue = vi.fn();
const getProducts = vi.fn();

beforeEach(() => {
  post.mockReset();
  getSettingValue.mockReset().mockResolvedValue({ 'PFM/ENABLED': 1 });
  getProducts.mockReset().mockResolvedValue([{ id: '1001' }]);
  const products = {
    getProducts,
    generateShortProductCards: (list: readonly object[]) => list,
    getProductsByType: (type: string) => (type === 'card' ? [{ id: '1001', alias: 'Зарплатная' }] : []),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: { API_URL: 'https://bank/api', post, get: () => Promise.resolve('own') } },
      { provide: ServerSettingsService, useValue: { getSettingValue } },
      { provide: ProductsService, useValue: products },
    ],
  });
});

afterEach(() => void vi.useRealTimers());

let lastId = 0;
const spent = (amountRur: number, rest: Partial<TransactionAnswer> = {}): TransactionAnswer => ({
  id: String(++lastId),
  tranCode: String(lastId),
  tranType: 'card_operation',
  datasourceExtRef: 'cards',
  isTranDebit: 'true',
  tranStatus: '0',
  productId: '1001',
  amountRur,
  amountCurr: amountRur,
  tranCurr: '810',
  tranDate: '2027-03-05T09:30:00',
  corrName: 'Лавка',
  ...rest,
});
const category = (id: number, amountDebit: number, items: Record<string, TransactionAnswer[]>) => ({
  category: { id: String(id), caption: `Категория ${id}` },
  amountDebit: String(amountDebit),
  items: Object.entries(items).map(([name, transactions]) => ({
    subCategory: { id: name, caption: name },
    amountDebit: transactions
      .filter(({ tranStatus, statIgnore }) => tranStatus !== '2' && !statIgnore)
      .reduce((sum, { amountRur }) => sum + Number(amountRur), 0),
    transactions,
  })),
});

async function load(answer: unknown): Promise<OperationsService> {
  const service = TestBed.inject(OperationsService);
  post.mockResolvedValueOnce(answer);
  service.searchOperations('2027-01-01', '2027-03-31T23:59:59');
  await vi.waitFor(() => expect(service.operationsByDate()).toBeDefined());
  return service;
}
const shown = (service: OperationsService) => service.operationsByDate()!.flatMap(({ operations }) => operations);

it.each([
  ['of the same payment', {}, [105.3]],
  ['in another currency', { tranCurr: '840' }, [100.1, 5.2]],
  ['in the other code of the ruble', { tranCurr: 'RUR' }, [105.3]],
  ['against its direction', { isTranDebit: 'false' }, [100.1, 5.2]],
  ['without a document', { tranCode: undefined }, [100.1, 5.2]],
])('a commission %s', async (_, commission, amounts) => {
  const fee = spent(5.2, { tranCode: '7', tranType: 'doc_commission', ...commission });
  const service = await load({ statistic: category(1, 105.3, { a: [spent(100.1, { tranCode: '7' }), fee] }) });
  expect(shown(service).map(({ amount }) => amount?.amount)).toEqual(amounts);
  expect(shown(service)[0].amount?.commission).toBe(amounts.length === 1 ? 5.2 : undefined);
});

it('shares are those of what was spent; a slice leads down through single levels, and back up', async () => {
  const refused = spent(9000, { tranStatus: '2' });
  const service = await load({
    statistic: [
      category(1, 300, { bread: [spent(100)], milk: [spent(200, { corrName: 'Ферма' }), refused] }),
      category(2, 100, { taxi: [spent(100)] }),
      category(3, 0, { own: [spent(5000, { statIgnore: 'true' })] }),
    ],
  });
  service.setDirection('costs');
  expect(service.operationsGroups().map(({ id, count, percent }) => [id, count, percent])).toEqual([
    ['1', 2, 75],
    ['2', 1, 25],
  ]);
  service.selectGroup('1');
  expect(service.activeGroup()).toMatchObject({ name: 'Категория 1', amount: 300 });
  service.selectGroup('milk');
  expect(service.operationsGroups().map(({ name, amount }) => [name, amount])).toEqual([['Ферма', 200]]);
  service.return();
  expect(service.activeGroup()?.name).toBe('Категория 1');
  service.return();
  service.selectGroup('2');
  expect(service.activeGroup()?.name).toBe('Лавка');
  service.return();
  expect(service.activeGroup()).toBeUndefined();
});

it.each([undefined, 'false', 'true'])(
  'what was just ordered counts once, by its kind: isTranDebit %s',
  async (told) => {
    const fresh = (amount: number, rest: Partial<TransactionAnswer> = {}) =>
      spent(amount, {
        ...{ datasourceExtRef: 'last_document', tranType: 'doc_pay_transfer_rur', isTranDebit: told },
        ...rest,
      });
    const known = spent(100, { tranCode: '7', tranType: 'doc_pay_transfer_rur' });
    const service = await load({
      // The bank's own totals don't hold it yet.
      statistic: [
        category(1, 100, { a: [known, fresh(100, { tranCode: '7' }), fresh(50), fresh(9000, { tranStatus: '2' })] }),
        category(2, 0, { b: [fresh(50), fresh(30, { tranType: 'doc_sbp_request_pull' })] }),
        category(3, 0, { c: [fresh(10, { tranType: 'incoming_dispute_sbp' })] }),
      ],
    });
    const seen = () => [
      shown(service).map(
        ({ amount, showMinus, showPlus }) => `${showMinus ? '-' : showPlus ? '+' : ''}${amount?.amount}`,
      ),
      service.operationsGroups().map(({ amount, count, percent }) => [amount, count, percent]),
    ];
    service.setDirection('costs');
    expect(seen()).toEqual([
      ['-100', '-50', '-9000', '-50'],
      [
        [150, 2, 75],
        [50, 1, 25],
      ],
    ]);
    service.selectGroup('1');
    expect(service.activeGroup()?.amount).toBe(150);
    service.setDirection('incomes');
    expect(seen()).toEqual([
      ['+30', '10'],
      [
        [30, 1, 75],
        [10, 1, 25],
      ],
    ]);
  },
);

it('a slice keeps its sum when it is opened: a fee counts where the bank has booked it', async () => {
  const fee = spent(30, { tranCode: '7', tranType: 'doc_commission', corrName: 'Банк' });
  const service = await load({
    statistic: [
      category(1, 3000, { school: [spent(3000, { tranCode: '7' })] }),
      category(2, 95, { fees: [fee, spent(65)] }),
    ],
  });
  expect(shown(service).map(({ amount }) => amount?.amount)).toEqual([3030, 65]);
  for (const { id, amount } of service.operationsGroups()) {
    service.selectGroup(id);
    expect(service.activeGroup()?.amount).toBe(amount);
    expect(shown(service).reduce((sum, { amount }) => sum + amount!.amount, 0)).toBe(amount);
    service.clearGrouping();
  }
});

it('categories without an id are opened like others; the bank may send real booleans', async () => {
  const unnamed = { ...category(1, 40, { a: [spent(10)], c: [spent(30)] }), category: { caption: 'Прочее' } };
  const own = spent(5000, { statIgnore: true });
  const service = await load({
    statistic: [unnamed, category(2, 5, { b: [spent(5, { isTranDebit: true }), own] }), {}],
  });
  service.setDirection('costs');
  expect(service.operationsGroups().map(({ amount }) => amount)).toEqual([40, 5]);
  service.selectGroup(service.operationsGroups()[0].id);
  expect(service.activeGroup()).toMatchObject({ amount: 40 });
  expect(service.generateDataForOperationsReport('xls').filter.categories).toEqual([]);
});

it('a report is narrowed like the list', async () => {
  const service = await load({ statistic: [] });
  for (const [types, onlyDebit, onlyCredit] of [
    ['debit', true, false],
    ['credit', false, true],
  ] as const) {
    service.updateFilters({ types });
    expect(service.generateDataForOperationsReport('xls').filter).toMatchObject({ onlyDebit, onlyCredit });
  }
  service.setDirection('costs');
  service.updateFilters({ accounts: ['1001'], amountFrom: 5 });
  expect(service.generateDataForOperationsReport('xls')).toMatchObject({
    filter: { onlyDebit: true, onlyCredit: false, categories: [], sumFrom: 5 },
    productIdList: ['1001'],
  });
  service.setDirection('costs');
  expect(service.generateDataForOperationsReport('xls')).not.toHaveProperty('productIdList');
});

it('nine groups show as seven and "others", until the customer asks for all', async () => {
  const service = await load({
    statistic: [9, 8, 7, 6, 5, 4, 3, 2, 1].map((id) => category(id, id, { a: [spent(id)] })),
  });
  expect(service.operationsGroups()).toHaveLength(8);
  expect(service.operationsGroups().at(-1)).toMatchObject({ id: 'others', name: 'Прочее', count: 2, amount: 3 });
  service.toggleGroupsLimit();
  expect(service.operationsGroups()).toHaveLength(9);
  expect(service.showLessGroups()).toBe(true);
});

it('documents are filtered by their own types; a day is headed by the date of its documents', async () => {
  getSettingValue.mockResolvedValue({ 'PFM/ENABLED': '1' });
  const now = new Date();
  const stamp = `${now.getFullYear()}-${String(now.getMonth() + 1).padStart(2, '0')}-${String(now.getDate()).padStart(2, '0')}T09:30:00`;
  const document = (id: string, name: string | null, docDate: string) => ({
    ...{ id, name, docDate, docType: 'doc_pay_selffree', accId: '1001', amount: `${id}00` },
    ...{ systemStatus: 'end', executeStamp: stamp, status: 'Исполнен' },
  });
  const service = await load({
    lastDocument: [
      document('1', 'Перевод', '05.03.2026'),
      document('2', 'Оплата', '05.03.2027'),
      document('3', null, '05.03.2026'),
    ],
  });
  expect(service.operationsByDate()!.map(({ date }) => [date.groupDate, date.isToday])).toEqual([
    ['2027-03-05', false],
    ['2026-03-05', false],
  ]);
  expect(service.getSelectOperationTypes().map(({ value }) => value)).toEqual(['Перевод', 'Оплата']);
  service.updateFilters({ types: ['Перевод'] });
  expect(shown(service).map(({ id }) => id)).toEqual(['1']);
  service.updateFilters({ types: null, search: ' опл ', amountFrom: 200 });
  expect(shown(service).map(({ id }) => id)).toEqual(['2']);
});

it.each([
  ['2 490', [2490, 2490.5]],
  ['- 2 490,5', [2490.5]],
  ['+ 2\u00a0490,00\u00a0₽', [2490]],
  ['490', [2490, 2490.5, 490]],
  ['2 490 лет', []],
])('a search for "%s" finds the sums that are shown like that', async (search, found) => {
  const service = await load({
    statistic: category(1, 5470.5, { a: [spent(2490), spent(2490.5), spent(490), spent(249)] }),
  });
  service.updateFilters({ search });
  expect(shown(service).map(({ amount }) => amount?.amount)).toEqual(found);
});

it('a search finds a row by the name that it shows', async () => {
  const bound = spent(0, { tranType: 'request_sbp_link_pay', subscriptionName: 'Озёрная' });
  const service = await load({ statistic: category(1, 10, { a: [spent(10), bound] }) });
  service.updateFilters({ search: 'озерная ' });
  expect(shown(service).map(({ name }) => name)).toEqual(['Озёрная']);
});

it.each<[string, object, string]>([
  ['a blank before its time', { tranDate: '2027-03-05 12:30:00' }, '5 марта 12:30'],
  ['milliseconds', { tranDate: new Date(2027, 2, 5, 12, 30).getTime() }, '5 марта 12:30'],
  ['the day in front', { tranDate: '05.03.2027 12:30:00' }, '5 марта 12:30'],
  ['milliseconds as a text', { tranDate: String(new Date(2027, 2, 5, 12, 30).getTime()) }, '5 марта 12:30'],
  ['a day alone', { tranDate: '2027-03-05' }, '5 марта 00:00'],
  ['no date', { tranDate: undefined }, '31 марта 18:00'],
  ['an unreadable date', { tranDate: '2027-03-05Tутро' }, ' '],
  ['no type', { tranType: null }, '5 марта 09:30'],
])('a transaction with %s is shown beside the others', async (_, odd, when) => {
  vi.setSystemTime(new Date(2027, 2, 31, 18));
  const uncategorized = { category: null, items: [null, { transactions: [null, spent(7, odd)] }] };
  const service = await load({ statistic: [category(1, 1, { a: [spent(1)] }), uncategorized] });
  expect(shown(service)).toHaveLength(2);
  const { date } = shown(service).find(({ amount }) => amount?.amount === 7)!;
  expect(`${date.displayDate} ${date.displayTime}`).toBe(when);
});

it('an operation whose date cannot be read stands last, below no day', async () => {
  const service = await load({ statistic: category(1, 8, { a: [spent(7, { tranDate: 'скоро' }), spent(1)] }) });
  expect(service.operationsByDate()!.map(({ date, operations }) => [date.groupDate, operations.length])).toEqual([
    ['2027-03-05', 1],
    ['', 1],
  ]);
});

it.each<[string, object, object]>([
  [
    'a state in capitals tells why it was refused',
    { systemStatus: 'DECLINE', declineInfo: 'Нет' },
    { declineInfo: 'Нет' },
  ],
  ['an unreadable stamp has the time of its last change', { executeStamp: '—' }, { date: { displayTime: '09:30' } }],
  ['an unreadable day has that of its stamp', { docDate: 'вчера' }, { date: { groupDate: '2027-03-06' } }],
  ['the total of a charge shows it', { amountAll: '510', payAmount: '505' }, { amount: { amount: 510 } }],
  ['no total shows what was paid', { payAmount: '505' }, { amount: { amount: 505 } }],
  ['neither shows the charge', { amountAll: '' }, { amount: { amount: 500 } }],
  ['no type is shown', { docType: null }, { amount: { amount: 500 } }],
])('a document with %s', async (_, odd, record) => {
  getSettingValue.mockResolvedValue({});
  const charge = { id: '1', docType: 'doc_invoice', systemStatus: 'end', amount: '500', docDate: '05.03.2027' };
  const service = await load({ lastDocument: [null, { ...charge, changeStamp: '2027-03-06T09:30:00', ...odd }] });
  expect(shown(service)).toMatchObject([record]);
});

it('of two documents of one minute the later stands first, and an empty record is none', async () => {
  getSettingValue.mockResolvedValue({});
  const at = (id: string, second: string) => ({
    ...{ id, docType: 'doc_pay_selffree', systemStatus: 'end', docDate: '05.03.2027' },
    executeStamp: `2027-03-05T09:30:${second}`,
  });
  expect(shown(await load({ lastDocument: [at('1', '05'), at('2', '40')] })).map(({ id }) => id)).toEqual(['2', '1']);
  expect(shown(await load({ lastDocument: {} }))).toEqual([]);
});

it('a search that fails can be sent again as it was, whatever failed', async () => {
  const [service, store] = [TestBed.inject(OperationsService), TestBed.inject(OperationsStore)];
  const failures = [post, getProducts, getSettingValue];
  post.mockResolvedValue({});
  for (const failure of failures) {
    failure.mockRejectedValueOnce({});
    store.resetPfmSettings();
    service.searchOperations('2027-01-01', '2027-03-31', ['1001']);
    await vi.waitFor(() => expect(service.failed()).toBe(true));
    expect(service.operationsByDate()).toEqual([]);
  }
  service.searchAgain();
  await vi.waitFor(() => expect(service.operationsByDate()).toEqual([]));
  expect(service.failed()).toBe(false);
  const request = { beginDate: '2027-01-01', endDate: '2027-03-31', products: ['1001'] };
  expect(post).toHaveBeenLastCalledWith('rest/personal/pfm/stat', request);
});

it('rows stay where their search fails to be repeated, and nowhere else', async () => {
  const service = await load({ statistic: category(1, 7, { a: [spent(7)] }) });
  const told = vi.fn();
  service.notRefreshed$.subscribe(told);
  const fail = async (...search: Parameters<typeof service.searchOperations>) => {
    told.mockClear();
    post.mockRejectedValueOnce({});
    service.searchOperations(...search);
    await vi.waitFor(() => expect(service.operationsByDate()).toBeDefined());
    return [shown(service).length, told.mock.calls.length, service.failed()];
  };
  expect(await fail()).toEqual([1, 1, false]);
  service.searchOperations();
  expect(await fail(), 'asked for again while it was under way').toEqual([1, 1, false]);
  expect(await fail('', '', ['1001'])).toEqual([0, 0, true]);

  await load({ statistic: category(1, 7, { a: [spent(7)] }) });
  expect(await fail('2027-02-01', '2027-03-31T23:59:59')).toEqual([0, 0, true]);

  await load({ statistic: category(1, 7, { a: [spent(7)] }) });
  TestBed.inject(CustomerSession).end();
  expect(await fail('2027-01-01', '2027-03-31T23:59:59')).toEqual([0, 0, true]);
});

it('a screen finds its period, filters and slice again after another one has used the service', async () => {
  const statistic = [category(1, 300, { a: [spent(100), spent(200)] }), category(2, 50, { b: [spent(50)] })];
  post.mockResolvedValue({ statistic });
  const service = TestBed.inject(OperationsService);
  const [history, product] = [new OperationsView(), new OperationsView()];
  service.show(history);
  service.searchOperations('2027-01-01', '2027-03-31');
  await vi.waitFor(() => expect(shown(service)).toHaveLength(3));
  service.selectGroup('1');
  service.updateFilters({ amountFrom: 150 });

  service.show(product);
  service.searchOperations('2027-03-01', '2027-03-31', ['1001']);
  await vi.waitFor(() => expect(shown(service)).toHaveLength(3));

  service.show(history);
  expect(service.operationsByDate()).toBeUndefined();
  await vi.waitFor(() => expect(shown(service).map(({ amount }) => amount?.amount)).toEqual([200]));
  expect(post.mock.lastCall?.[1]).toMatchObject({ beginDate: '2027-01-01', products: undefined });

  // Nobody else has searched since: the list stays until the new one comes.
  post.mockResolvedValue({ statistic: category(1, 160, { a: [spent(160)] }) });
  service.show(history);
  expect(shown(service)).toHaveLength(1);
  await vi.waitFor(() => expect(shown(service).map(({ amount }) => amount?.amount)).toEqual([160]));
});

it('the next customer finds neither the search of the last one nor his filters', async () => {
  const service = TestBed.inject(OperationsService);
  let answer = (_: unknown): void => undefined;
  post.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  service.updateFilters({ search: 'такси' });
  service.searchOperations('2027-01-01', '2027-03-31');
  await vi.waitFor(() => expect(post).toHaveBeenCalled());
  TestBed.inject(CustomerSession).end();
  answer({ statistic: category(1, 1, { a: [spent(1)] }) });
  await new Promise((resolve) => setTimeout(resolve));
  expect([service.operationsByDate(), service.failed(), service.filters()]).toEqual([undefined, false, {}]);
  expect(service.generateDataForOperationsReport('xls')).toMatchObject({ beginDate: '', endDate: '' });
});

it.each([
  ['accounts', 1, { accounts: ['1001'] }, ['1001']],
  ['types', 0, { types: ['Оплата'] }, ['Перевод', 'Оплата']],
])('the chosen %s stay among the choices of a period without them', async (_, pfm, filters, choices) => {
  getSettingValue.mockResolvedValue({ 'PFM/ENABLED': pfm });
  const service = await load({
    statistic: category(1, 5, { a: [spent(5, { productId: '1002' })] }),
    lastDocument: { id: '1', docType: 'doc_pay_selffree', name: 'Перевод' },
  });
  service.updateFilters(filters);
  const offered = pfm ? service.accounts() : service.getSelectOperationTypes();
  expect(offered?.map(({ value }) => value)).toEqual(choices);
});
