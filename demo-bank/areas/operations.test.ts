import assert from 'node:assert/strict';
import { test } from 'node:test';
import { day } from '../core/days.ts';
import { confirm, testBank } from '../core/testing.ts';

interface Totals {
  amountDebit: string;
  items: Some<{ amountDebit: string; transactions: Some<{ tranStatus: string; datasourceExtRef: string }> }>;
}
type Some<T> = T | T[];

const list = <T>(value: Some<T> | undefined): T[] => (value ? ([value].flat() as T[]) : []);

test('the statistics count what is spent: neither refused payments nor transfers to oneself', async () => {
  const bank = await testBank();
  try {
    const customer = bank.customer();
    const period = { beginDate: day(0), endDate: `${day(0)}T23:59:59` };
    const spent = async () => {
      const { statistic } = await customer.ask<{ statistic?: Some<Totals> }>('POST', 'rest/personal/pfm/stat', period);
      const categories = list(statistic);
      const items = categories.flatMap(({ items }) => list(items));
      const sum = (all: { amountDebit: string }[]) =>
        all.reduce((sum, { amountDebit }) => sum + Number(amountDebit), 0);
      assert.equal(sum(items).toFixed(2), sum(categories).toFixed(2));
      return { sum: sum(items), records: items.flatMap(({ transactions }) => list(transactions)) };
    };
    const before = await spent();
    const order = async (path: string, body: object) => {
      const { id } = await customer.ask<{ id: string }>('POST', `rest/personal/document/create/${path}`, body);
      await confirm(bank, customer, id);
      return id;
    };
    const transfer = { accId: '1001', amount: '1000', corrType: 'FL', corrAccNumber: '40817810500000307720' };
    await order('selffree', { accId: '1001', corrAccId: '1010', payAmount: '500', amount: '500' });
    await order('selfconv', { accId: '1001', corrAccId: '1012', exchangeAmount: '800', currCode: '810' });
    await order('pay_transfer_rur', { ...transfer, corrDirection: 2 });
    const { account } = await customer.ask<{ account: { number: string }[] }>('GET', 'rest/personal/account');
    await order('pay_transfer_rur', { ...transfer, corrDirection: 2, corrAccNumber: account[0].number });
    await bank.door('settings', { OUTCOME: 'decline' });
    const refused = await order('pay_transfer_rur', { ...transfer, corrDirection: 2 });
    const query = `doc_module=tarnisfl&doc_type=doc_pay_transfer_rur&doc_ids=${refused}`;
    await customer.ask('GET', `rest/personal/document/byid?${query}`);
    // Of this one the bank hasn't told yet what becomes of it.
    await order('pay_transfer_rur', { ...transfer, corrDirection: 2 });

    const now = await spent();
    assert.equal((now.sum - before.sum).toFixed(2), '1000.00');
    assert.equal(now.records.length - before.records.length, 9);
    const untold = now.records.filter(({ datasourceExtRef }) => datasourceExtRef === 'last_document');
    assert.deepEqual(untold.map(({ tranStatus }) => tranStatus).sort(), ['1', '2']);

    await bank.door('settings', { 'SBP/OUTCOME': 'decline' });
    const pull = await customer.ask<{ id: string }>('POST', 'rest/personal/sbp/doc_sbp_request_pull', {
      accId: '1001',
      amount: '304',
    });
    await confirm(bank, customer, pull.id);
    const incomes = { ...period, type: 'csv', filter: { onlyCredit: true, sumFrom: 304, sumTo: 304 } };
    const file = await customer.send('POST', 'rest/personal/pfm/transactions/report', incomes);
    assert.match(await file.text(), /"Пополнение из другого банка";"304.00"/);
  } finally {
    await bank.close();
  }
});

test('the last documents are those of the product, the days and the states asked for', async () => {
  const bank = await testBank();
  try {
    const customer = bank.customer('second');
    const ask = async (body: object, states = 'end;decline;draft;cancel;send_sbp;gis_notify') => {
      const path = `rest/personal/last_documents/doc_types?number_of_entries=1000&list_of_statuses=${states}`;
      const answer = await customer.ask<{ lastDocument?: Some<{ docType: string }> }>('POST', path, body);
      return list(answer.lastDocument).map(({ docType }) => docType);
    };
    const [dateFrom, dateTo] = [day(-90), day(0)].map((date) => date.replaceAll('-', ''));
    assert.equal(new Set(await ask({ dateFrom, dateTo })).size, 23);
    assert.deepEqual(await ask({ dateFrom, dateTo, accId: '2011' }), ['doc_pay_transfer_curr']);
    assert.deepEqual(await ask({ dateFrom, dateTo }, 'draft'), ['request_repayment_credit']);
    const ofToday = await ask({ dateFrom: dateTo, dateTo });
    assert.deepEqual(ofToday.sort(), ['doc_sbp_transferbyphone', 'incoming_transfer_sbp']);
  } finally {
    await bank.close();
  }
});

test('the last documents tell the sums for a credit', async () => {
  const bank = await testBank();
  try {
    const customer = bank.customer('second');
    const credit = { accId: '2001', corrAccId: '2040' };
    const early = { ...credit, repaymentType: 1, repaymentAmount: '700.00', repaymentDate: day(1) };
    for (const [path, body] of [
      ['rest/personal/document/create/doc_pay_credit', { ...credit, exchangeAmount: '500.5' }],
      ['rest/personal/request/process/repayment_credit', early],
    ] as const) {
      const { id } = await customer.ask<{ id: string }>('POST', path, body);
      await confirm(bank, customer, id);
    }
    const today = day(0).replaceAll('-', '');
    const states = 'number_of_entries=2&list_of_statuses=end;for_send';
    const { lastDocument } = await customer.ask<{ lastDocument: Some<{ amount?: string }> }>(
      'POST',
      `rest/personal/last_documents/doc_types?${states}`,
      { dateFrom: today, dateTo: today },
    );
    assert.deepEqual(
      list(lastDocument)
        .map(({ amount }) => amount)
        .sort(),
      ['500.50', '700.00'],
    );
  } finally {
    await bank.close();
  }
});
