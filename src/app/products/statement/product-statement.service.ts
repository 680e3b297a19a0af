import { inject, Injectable } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { formatLongDate, readDay } from '@app/core/utils/dates';
import { readSum, sumMoney } from '@app/core/utils/money';
import { query } from '@app/core/utils/query';
import { groupBy, getRecords } from '@app/core/utils/values';
import type { Statement, StatementEntry, StatementParams } from './statement.types';

interface StatementAnswer {
  openingBalance?: string | number;
  closingBalance?: string | number;
  transactions?: RawEntry | RawEntry[] | null;
}

interface RawEntry {
  docDate?: unknown;
  amount: string | number;
  details?: string | number | null;
  currency?: string;
}

/** Statements of accounts, cards and deposits. */
@Injectable({ providedIn: 'root' })
export class ProductStatmentService {
  readonly #api = inject(ApiService);

  async getStatement(params: StatementParams): Promise<Statement> {
    const answer = await this.loadStatement(params);
    const entries = getRecords(answer?.transactions).map(({ docDate, amount, details, currency }) => ({
      date: readDay(docDate) ?? '',
      amount: readSum(amount),
      details: String(details ?? ''),
      currency,
    }));
    const total = (sign: 1 | -1): number =>
      Number(sumMoney(...entries.map(({ amount }) => amount).filter((amount) => !(amount * sign < 0))));
    return {
      info: {
        incomeBalance: readSum(answer?.openingBalance),
        totalIncome: total(1),
        totalOutcome: total(-1),
        outcomeBalance: readSum(answer?.closingBalance),
      },
      transactions: byDays(entries),
    };
  }

  loadStatement({ id, paramName, dates }: StatementParams): Promise<StatementAnswer | null> {
    const [from, to] = dates.map((date) => date.replaceAll('-', ''));
    const params = query({ [paramName]: id, date_from: from, date_to: to });
    return this.#api.get(`rest/personal/account/statement/?${params}`);
  }

  getPdf(accId: string, [from, to]: StatementParams['dates'], type: 'pdf' | 'xls' = 'pdf'): Promise<Blob> {
    const path = `rest/personal/statement/operation/print${type === 'xls' ? '/xls' : ''}`;
    const params = query({ acc_id: accId, date_from: from, date_to: to });
    return this.#api.post(`${path}?${params}`, {}, { responseType: 'blob' });
  }
}

/** The newest day first, entries without one last; within a day as the bank sent them. */
function byDays(entries: readonly StatementEntry[]): Statement['transactions'] {
  const days = groupBy(entries, ({ date }) => date);
  return [...days.keys()]
    .sort()
    .reverse()
    .map((day) => ({ date: formatLongDate(day, false), transactions: days.get(day)! }));
}
