import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { ProductStatmentService } from './product-statement.service';

describe('ProductStatmentService', () => {
  const get = vi.fn();
  const post = vi.fn();
  let service: ProductStatmentService;

  beforeEach(() => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: { get, post } }] });
    service = TestBed.inject(ProductStatmentService);
  });

  const dates = ['2027-03-01', '2027-03-15'] as const;
  const statement = (answer: unknown) => {
    get.mockResolvedValue(answer);
    return service.getStatement({ id: '1', paramName: 'account_id', dates });
  };

  it('sums what came and went, and groups it by days, the newest first', async () => {
    const entry = (docDate: string, amount: string) => ({ docDate, amount, details: 'x' });
    const { info, transactions } = await statement({
      openingBalance: '10.5',
      transactions: [
        entry('2027-03-02T10:00', '0.1'),
        entry('2027-03-05', '-7'),
        entry('2027-03-02', '0.2'),
        entry('05.03.2027', '0'),
        { amount: '-1', details: 'x' },
      ],
    });
    expect(info).toEqual({ incomeBalance: 10.5, totalIncome: 0.3, totalOutcome: -8, outcomeBalance: 0 });
    expect(transactions.map(({ date, transactions }) => [date, transactions.map(({ amount }) => amount)])).toEqual([
      ['5 марта', [-7, 0]],
      ['2 марта', [0.1, 0.2]],
      ['', [-1]],
    ]);
  });

  it('gives no totals when an entry cannot be read', async () => {
    const entry = (amount: string) => ({ docDate: '2027-03-02', amount, details: 'x' });
    const { info } = await statement({ openingBalance: '1,234,567.89', transactions: [entry('5'), entry('много')] });
    expect(info).toEqual({ incomeBalance: NaN, totalIncome: NaN, totalOutcome: NaN, outcomeBalance: 0 });
  });

  it.each([
    [undefined, 0],
    [{}, 0],
    [{ docDate: '2027-03-02', amount: 5 }, 1],
  ])('groups the entries %o into %i days', async (transactions, days) => {
    expect((await statement({ transactions })).transactions).toHaveLength(days);
  });

  it('writes the days of a request without hyphens, those of a print with them', async () => {
    await statement(null);
    expect(get.mock.lastCall![0]).toBe(
      'rest/personal/account/statement/?account_id=1&date_from=20270301&date_to=20270315',
    );
    await service.getPdf('1', dates, 'xls');
    expect(post.mock.lastCall![0]).toBe(
      'rest/personal/statement/operation/print/xls?acc_id=1&date_from=2027-03-01&date_to=2027-03-15',
    );
  });
});
