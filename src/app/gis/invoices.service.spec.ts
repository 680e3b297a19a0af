import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { InvoicesService } from './invoices.service';
import type { GisInvoice } from './invoices.types';

const paths = {
  payer: 'rest/personal/gis_gmp/payer',
  types: 'rest/personal/gis_gmp/identity_docs',
  charges: 'rest/personal/gis_gmp/invoices',
};
const payer = { id: '7', docs: { id: '1', identityDocType: 5, docNumber: '0040118203' } };

describe('InvoicesService', () => {
  const get = vi.fn<(path: string) => Promise<unknown>>();
  let service: InvoicesService;

  /** What the bank answers from now on, by path. */
  const answers = (given: Partial<Record<keyof typeof paths, unknown>>): void => {
    get.mockImplementation((path) => {
      const name = (Object.keys(paths) as (keyof typeof paths)[]).find((one) => paths[one] === path)!;
      const answer = given[name];
      return answer instanceof Error ? Promise.reject(answer) : Promise.resolve(answer);
    });
  };
  const asked = (): string[] => get.mock.calls.map(([path]) => path);
  const shown = (): string[] | undefined => service.invoices$.value?.map(({ id }) => id);

  beforeEach(() => {
    get.mockReset();
    TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: { get } }] });
    service = TestBed.inject(InvoicesService);
  });

  it('asks for the payer and his charges once, however many screens search', async () => {
    answers({ payer, charges: { docs: { id: '1' } } });
    await Promise.all([service.searchInvoices$(), service.searchInvoices$()]);
    await service.searchInvoices$();
    expect(asked()).toEqual([paths.payer, paths.charges]);
    expect(shown()).toEqual(['1']);
  });

  it('searches for nothing without documents of the payer: the list is empty, not unknown', async () => {
    answers({ payer: { id: '7' } });
    await service.searchInvoices$();
    expect(asked()).toEqual([paths.payer]);
    expect(shown()).toEqual([]);
  });

  it('shows the newest search, whichever answers last', async () => {
    const [old, fresh] = [Promise.withResolvers(), Promise.withResolvers()];
    answers({ payer, charges: old.promise });
    const first = service.searchInvoices$();
    await vi.waitFor(() => expect(asked()).toContain(paths.charges));
    answers({ payer, charges: fresh.promise });
    const second = service.searchInvoices$(true);
    fresh.resolve({ docs: [{ id: 'left' }] });
    await second;
    old.resolve({ docs: [{ id: 'paid' }, { id: 'left' }] });
    await first;
    expect(shown()).toEqual(['left']);
    await service.searchInvoices$();
    expect(shown()).toEqual(['left']);
  });

  it('tells that a search failed, and asks anew at the next', async () => {
    answers({ payer, charges: { docs: [{ id: 'paid' }] } });
    await service.searchInvoices$();
    answers({ payer, charges: new Error('500') });
    await expect(service.searchInvoices$(true)).rejects.toThrow('500');
    expect([shown(), service.searchFailed()]).toEqual([undefined, true]);
    answers({ payer, charges: { docs: [] } });
    await service.searchInvoices$();
    expect([shown(), service.searchFailed()]).toEqual([[], false]);
  });

  it('tells which list of the payer failed to load', async () => {
    const failed = (): boolean[] => [service.docsFailed(), service.docTypesFailed()];
    answers({ payer, types: new Error('500') });
    service.searchDocs();
    await vi.waitFor(() => expect(service.docs$.value).toHaveLength(1));
    expect(failed()).toEqual([false, true]);
    answers({ payer: new Error('500'), types: { docs: [] } });
    await service.searchDocTypes$();
    await expect(service.searchDocs$(true)).rejects.toThrow('500');
    expect(failed()).toEqual([true, false]);
  });

  it('takes empty answers for a payer without documents, and for no types', async () => {
    answers({ payer: null, types: null });
    service.searchDocs();
    await vi.waitFor(() => expect([service.docs$.value, service.docTypes$.value]).toEqual([[], []]));
  });

  it('keeps nothing of one customer for the next, also when an answer comes late', async () => {
    answers({ payer, types: { docs: { id: '5' } }, charges: { docs: [{ id: '1' }] } });
    await Promise.all([service.searchInvoices$(), service.searchDocTypes$()]);
    const late = Promise.withResolvers();
    answers({ payer, charges: late.promise });
    const search = service.searchInvoices$(true).catch(() => 'dropped');
    await vi.waitFor(() => expect(asked()).toHaveLength(4));

    TestBed.inject(CustomerSession).end();
    late.resolve({ docs: [{ id: '2' }] });
    expect(await search).toBe('dropped');
    expect([shown(), service.docs$.value, service.docTypes$.value, service.payerId]).toEqual(Array(4).fill(undefined));
    expect(service.searchFailed()).toBe(false);

    answers({ payer: { id: '8' } });
    await service.searchInvoices$();
    expect([shown(), service.payerId]).toEqual([[], '8']);
  });

  it('forgets sums from before the lock, also when they come after it', async () => {
    answers({ payer, charges: { docs: { id: '1' } } });
    await service.searchInvoices$();
    const late = Promise.withResolvers();
    answers({ payer, charges: late.promise });
    const search = service.searchInvoices$(true);
    await vi.waitFor(() => expect(asked()).toHaveLength(3));
    TestBed.inject(CustomerSession).resumed$.next();
    late.resolve({ docs: { id: 'old' } });
    await search;
    expect(shown()).toBeUndefined();
    answers({ payer, charges: { docs: { id: 'new' } } });
    await service.searchInvoices$();
    expect(shown()).toEqual(['new']);
  });

  it('takes paid charges away; neither memory nor an answer from before brings them back', async () => {
    answers({ payer, charges: { docs: [{ id: '1' }, { id: '2' }, { id: '3' }] } });
    await service.searchInvoices$();
    service.removeInvoiceManually('1');
    expect(shown()).toEqual(['2', '3']);
    const before = Promise.withResolvers();
    answers({ payer, charges: before.promise });
    const search = service.searchInvoices$();
    await vi.waitFor(() => expect(asked()).toHaveLength(3));
    service.removeInvoiceManually('2');
    before.resolve({ docs: [{ id: '2' }, { id: '3' }] });
    await search;
    expect(shown()).toEqual(['3']);
    answers({ payer, charges: { docs: { id: '3' } } });
    await service.searchInvoices$();
    expect([shown(), asked().length]).toEqual([['3'], 4]);
  });

  it.each<[string, object, object]>([
    [
      'a ruling and a missed discount',
      { legalAct: '18810', oldDiscountSize: '50.00', oldDiscountDate: '2024-02-01' },
      { taxOrLegal: '18810', oldDiscount: '50% (истекла 01.02.2024)' },
    ],
    ['a tax document in place of the ruling', { legalAct: '0', taxdocnum: '17' }, { taxOrLegal: '17' }],
    ['neither', { oldDiscountSize: '50.00' }, {}],
    [
      'lists of entries',
      { additionalOffense: { list: [{ key: 'legalAct', value: '5' }] } },
      { additionalOffense: { legalAct: '5' } },
    ],
  ])('prepares a charge with %s', async (_, charge, derived) => {
    answers({ charges: { docs: charge } });
    expect(await service.requestInvoices()).toEqual({ docs: [{ ...charge, ...derived }] });
  });

  it('gives the documents their masks and groups', async () => {
    const types = { docs: [{ id: '5', name: 'СТС', mask: '99-А', definitions: { '9': '0-9', А: 'А-Я' } }] };
    answers({ payer, types });
    service.searchDocs();
    await vi.waitFor(() => expect(service.docs$.value).toHaveLength(1));
    const [document] = service.docs$.value!;
    expect(document).toMatchObject({
      id: '1',
      groupName: 'Прочее',
      payerId: '7',
      mask: [/[0-9]/, /[0-9]/, '-', /[А-Я]/],
    });
    const groups = service.getGroupedDocs(['а', 'б', 'а'].map((groupName, id) => ({ groupName, id })));
    expect(groups.map(({ name, docs }) => [name, docs.map(({ id }) => id)])).toEqual([
      ['а', [0, 2]],
      ['б', [1]],
    ]);
  });

  it('leaves out requisites that a charge does not have', () => {
    const info = { additionalOffense: { legalAct: '0' }, uin: '188', kbk: '', taxdocnum: '3' };
    expect(service.getInvoicesRequisites({ info })).toEqual([
      { title: 'УИН', value: '188' },
      { title: 'Номер документа (108)', value: '3' },
    ]);
  });

  describe('asks to confirm several payments', () => {
    const invoices = (): ReturnType<InvoicesService['prepareInvoices']> =>
      service.prepareInvoices({
        docs: [
          { id: '1', invoiceIdentifier: 'A', amount: '1000.10' },
          { id: '2', invoiceIdentifier: 'B', amount: '234.20' },
        ] satisfies GisInvoice[],
      });
    const total = 1234.3;

    it.each([
      [
        'all accepted',
        [{ docId: '1' }, { docId: '2' }],
        'К исполнению 2 документа \n Итоговая сумма 1&nbsp;234,30&nbsp;₽',
        total,
      ],
      [
        'one refused',
        [{ docId: '1' }, { invoiceIdentifier: 'B', error: { errorText: 'Нет <b>счёта</b>' } }],
        'К исполнению 1 документ \n Итоговая сумма 1&nbsp;000,10&nbsp;₽\n\n<em>Нет &lt;b&gt;счёта&lt;/b&gt;</em>',
        1000.1,
      ],
      [
        'refused in English, and without a reason',
        [{ invoiceIdentifier: 'A', error: 'UIN is closed' }, { invoiceIdentifier: 'B' }],
        '\n<em>UIN is closed</em>,\n<em>Ошибка сервера</em>',
        0,
      ],
      [
        'all refused, one without its name',
        [{ invoiceIdentifier: 'A', error: 'Раз' }, { error: 'Два' }],
        '\n<em>Раз</em>,\n<em>Два</em>',
        234.2,
      ],
    ])('%s', (_, items, text, left) => {
      const { message, finalAmount } = service.prepareAlertMessage(total, items, invoices()!);
      const shown = document.createElement('div');
      shown.append(...message);
      expect([shown.innerHTML, finalAmount]).toEqual([text, left]);
    });
  });
});
