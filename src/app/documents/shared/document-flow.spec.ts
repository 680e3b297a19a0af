import { EnvironmentInjector, createEnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ProductsService } from '@app/products/products.service';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import { DocumentService } from '../document.service';
import { DocumentFlow, PerhapsDone } from './document-flow';
import type { DocumentOrder } from './document-flow.types';

const paid = { type: 'NOTIFY', result: 'success' };
const perhapsDone = expect.stringMatching(/^Ошибка сервера\n.+дважды она не выполнится/);

describe('DocumentFlow', () => {
  const confirmDocument = vi.fn();
  const showFailure = vi.fn();
  const create = vi.fn();
  const getDoc = vi.fn();
  const resetProductsCacheTimer = vi.fn();
  let flow: DocumentFlow;
  const order = (request: unknown, more: Partial<DocumentOrder> = {}) => ({ request, create, ...more });

  beforeEach(() => {
    vi.resetAllMocks();
    vi.useFakeTimers();
    let id = 6;
    create.mockImplementation(async () => ({ id: `${++id}`, docType: 'doc_pay' }));
    confirmDocument.mockResolvedValue(paid);
    TestBed.configureTestingModule({
      providers: [
        { provide: ConfirmService, useValue: { confirmDocument } },
        { provide: DocumentService, useValue: { getDoc } },
        { provide: ProductsService, useValue: { resetProductsCacheTimer } },
        { provide: AlertsService, useValue: { showFailure } },
        { provide: LoaderControlService, useValue: { during: <T>(work: T) => work } },
      ],
    });
    flow = TestBed.runInInjectionContext(() => new DocumentFlow());
  });
  afterEach(() => void vi.useRealTimers());

  /** The id of the executed document, after whatever time it takes. */
  async function run(request: unknown = 'this', more?: Partial<DocumentOrder>): Promise<string | undefined> {
    const ordered = flow.run(order(request, more));
    await vi.runAllTimersAsync();
    return (await ordered)?.id;
  }

  it('makes one document of two quick taps, and holds the customer on the page meanwhile', async () => {
    const navigation = TestBed.inject(NavigationService);
    const first = flow.run(order('this'));
    expect([flow.busy(), navigation.staying()]).toEqual([true, true]);
    expect(await Promise.all([flow.run(order('this')), flow.create(order('this')), flow.draft(order('this'))])).toEqual(
      [undefined, undefined, undefined],
    );
    expect(await first).toEqual({ id: '7', docType: 'doc_pay' });
    expect(create).toHaveBeenCalledOnce();
    expect([flow.busy(), navigation.staying()]).toEqual([false, false]);
  });

  it.each([
    ['the code was cancelled', () => Promise.reject('confirmCancel'), 0, '7'],
    ['no attempts are left', () => Promise.reject({ type: 'NOTIFY', result: 'leftAttempts' }), 0, '7'],
    ['the bank refused the request', () => Promise.reject({ errorText: 'Сервис недоступен' }), 1, '7'],
    ['the bank refused for good', () => Promise.resolve({ type: 'NOTIFY', result: 'error' }), 0, '8'],
  ])('when %s, the next tap confirms the document that can be', async (_, outcome, alerts, id) => {
    const refused = vi.fn();
    confirmDocument.mockImplementationOnce(outcome);
    expect(await run('this', { refused })).toBeUndefined();
    expect([showFailure.mock.calls.length, refused.mock.calls.length]).toEqual([alerts, id === '8' ? 1 : 0]);
    expect(await run()).toBe(id);
    expect(confirmDocument).toHaveBeenCalledTimes(2);
  });

  const file = new File(['1'], 'паспорт.jpg');
  it.each([
    ['the same, made anew', { sum: 5, files: [file] }, false, [[undefined]], '7'],
    ['another sum', { sum: 6, files: [file] }, false, [[undefined], [undefined]], '8'],
    ['another file of the same name', { sum: 5, files: [new File(['2'], file.name)] }, false, [[], []], '8'],
    ['another sum, where documents can be changed', { sum: 6 }, true, [[], [{ id: '7', docType: 'doc_pay' }]], '8'],
  ])('decides by what is ordered: %s', async (_, request, edits, calls, id) => {
    confirmDocument.mockRejectedValueOnce('confirmCancel');
    await run({ sum: 5, files: [file] }, { edits });
    expect(await run(request, { edits })).toBe(id);
    expect(create.mock.calls.map(([earlier]) => earlier)).toEqual(calls.map(([earlier]) => earlier));
  });

  it('changes a document again when nobody knows which request it holds', async () => {
    confirmDocument.mockRejectedValueOnce('confirmCancel');
    await run('this', { edits: true });
    create.mockRejectedValueOnce(new Error('no connection'));
    await run('that', { edits: true });
    await run('this', { edits: true });
    expect(create).toHaveBeenCalledTimes(3);
  });

  it('confirms later what it creates now, and never a draft', async () => {
    const asked = order({ terms: 1 });
    expect(await flow.create(asked)).toMatchObject({ id: '7' });
    expect(await flow.draft(asked)).toMatchObject({ id: '8' });
    expect(confirmDocument).not.toHaveBeenCalled();
    expect(await run({ terms: 1 })).toBe('7');
    expect(create).toHaveBeenCalledTimes(2);
  });

  it('confirms several documents with one code, and none where the bank wants no code', async () => {
    create.mockResolvedValueOnce({ id: '7', ids: ['7', '8'], docType: 'doc_pay', docModule: 'gis' });
    expect(await run()).toBe('7');
    expect(confirmDocument).toHaveBeenCalledExactlyOnceWith(['7', '8'], 'doc_pay', expect.anything(), 'gis');
    create.mockResolvedValueOnce({ id: '9', docType: 'joining', confirmed: true });
    expect(await run()).toBe('9');
    expect(confirmDocument).toHaveBeenCalledOnce();
  });

  describe('when the answer to the code is lost', () => {
    beforeEach(() => void confirmDocument.mockRejectedValueOnce({}));

    const states = (...told: (string | Error)[]): void => {
      getDoc.mockImplementation(async () => {
        const status = told.length > 1 ? told.shift()! : told[0];
        if (typeof status !== 'string') throw status;
        return status.split(' ').map((one) => ({ status: one, declineInfo: one === 'decline' ? 'Нет средств' : '' }));
      });
    };
    const lost = new Error('no connection');

    it.each([
      ['is on its way', ['for_send']],
      ['is executed', ['END']],
      ['is told to the state', ['gis_notify']],
      ['is taken seconds later', ['new', 'new', 'new', 'for_send']],
      ['can be read at last', [lost, lost, 'end']],
      ['is paid, if not with all others', ['decline end']],
    ])('goes on with a document that %s', async (_, told) => {
      states(...told);
      expect(await run()).toBe('7');
      expect(showFailure).not.toHaveBeenCalled();
    });

    it.each([
      ['is new all the time', 'new', perhapsDone, '7'],
      ["is held by the bank's fraud check", 'antifraud_suspicious', perhapsDone, undefined],
      ["can't be read", lost, perhapsDone, undefined],
      ['is refused', 'decline', 'Нет средств', '8'],
      ['is refused without a reason', 'antifraud_decline', undefined, '8'],
    ])('tells of a document that %s, and the next tap pays nothing twice', async (_, state, text, next) => {
      states(state);
      expect(await run()).toBeUndefined();
      expect(showFailure.mock.calls).toEqual([[expect.objectContaining({ errorText: text })]]);
      expect(resetProductsCacheTimer).toHaveBeenCalled();
      expect(await run()).toBe(next);
      expect(create).toHaveBeenCalledTimes(next === '8' ? 2 : 1);
    });

    it.each([
      ['has been taken', 'end', '7'],
      ["can't be read", lost, undefined],
      ['was never taken', 'new', '8'],
    ])('looks after the first document before it makes another: it %s', async (_, state, id) => {
      states(lost);
      await run();
      states(state);
      expect(await run('something else')).toBe(id);
    });

    it('lets a later tap that only creates know that the order is done', async () => {
      states(lost);
      await run();
      states('end');
      const created = flow.create(order('something else'));
      await vi.runAllTimersAsync();
      expect(await created).toMatchObject({ id: '7', confirmed: true });
      expect(await run('something else')).toBe('7');
      expect([create.mock.calls.length, confirmDocument.mock.calls.length]).toEqual([1, 1]);
    });

    it.each([
      ['soon: it is the same order', 60_000, '7'],
      ['much later: it is another one', 600_000, '8'],
    ])('knows a payment on another screen, %s', async (_, after, id) => {
      states(lost);
      await run('this', { pays: true });
      states('end');
      flow = TestBed.runInInjectionContext(() => new DocumentFlow());
      await vi.advanceTimersByTimeAsync(after);
      expect(await run('this', { pays: true })).toBe(id);
      expect(await run('this', { pays: true }), 'the same again is another one').toBe(`${Number(id) + 1}`);
    });

    it('takes the refusal of a second code for no answer to the first', async () => {
      states('new');
      await run();
      states('new', 'end');
      confirmDocument.mockRejectedValueOnce({ errorText: 'Документ уже исполняется' });
      expect(await run()).toBe('7');
    });
  });

  it('makes a new document when the bank has given up the one that waited for its code', async () => {
    confirmDocument.mockRejectedValueOnce('confirmCancel');
    await run();
    confirmDocument.mockRejectedValueOnce({ errorText: 'Документ отклонён' });
    getDoc.mockResolvedValue({ status: 'decline' });
    expect(await run()).toBeUndefined();
    expect(showFailure).toHaveBeenLastCalledWith({ errorText: 'Документ отклонён' });
    expect(await run()).toBe('8');
  });

  it('creates again only when the creation failed, an answer without an id included', async () => {
    create.mockRejectedValueOnce({ errorText: 'Недостаточно средств' }).mockResolvedValueOnce({});
    await run();
    expect(showFailure).toHaveBeenLastCalledWith({ errorText: 'Недостаточно средств' });
    await run();
    expect(confirmDocument).not.toHaveBeenCalled();
    expect(await run()).toBe('7');
  });

  it('confirms nothing before the files of the document are with the bank', async () => {
    const prepare = vi.fn().mockRejectedValueOnce({ errorText: 'Файл не принят' }).mockResolvedValue(undefined);
    confirmDocument.mockRejectedValueOnce('confirmCancel').mockRejectedValueOnce('confirmCancel');
    const more = { prepare, edits: true };
    await run('this', more);
    expect(confirmDocument).not.toHaveBeenCalled();
    await run('this', more);
    await run('this', more);
    await run('that', more);
    expect(prepare.mock.calls.map(([{ id }, change]) => `${id} ${change}`)).toEqual(['7 new', '7 same', '8 changed']);
  });

  it('finishes what is confirmed without asking for another code', async () => {
    const finish = vi.fn().mockRejectedValueOnce({ errorText: 'Файл не принят' }).mockResolvedValue(undefined);
    expect(await run('this', { finish })).toBeUndefined();
    expect(await run('this', { finish })).toBe('7');
    expect([create.mock.calls.length, confirmDocument.mock.calls.length]).toEqual([1, 1]);
    expect(await run('this', { finish }), 'the same again is another order').toBe('8');
  });

  it('hands failures on to a caller who tells them', async () => {
    confirmDocument.mockRejectedValueOnce({});
    getDoc.mockResolvedValue({ status: 'new' });
    const failure = async (): Promise<unknown> => {
      const failed = flow.runOrFail(order('this')).catch((error: unknown) => error);
      await vi.runAllTimersAsync();
      return failed;
    };
    expect(await failure()).toBeInstanceOf(PerhapsDone);
    confirmDocument.mockResolvedValueOnce({ type: 'NOTIFY', result: 'error' });
    expect(await failure()).toBe('refusedForGood');
    expect(showFailure).not.toHaveBeenCalled();
  });

  describe('for a customer who has left the screen', () => {
    let screen: EnvironmentInjector;

    beforeEach(() => {
      screen = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
      flow = runInInjectionContext(screen, () => new DocumentFlow());
    });

    it('confirms nothing', async () => {
      const ordered = flow.run(order('this'));
      screen.destroy();
      expect(await ordered).toBeUndefined();
      expect([confirmDocument.mock.calls.length, showFailure.mock.calls.length]).toEqual([0, 0]);
    });

    it('goes on with nothing when his code was right', async () => {
      confirmDocument.mockImplementation(() => {
        screen.destroy();
        return Promise.resolve(paid);
      });
      expect(await flow.run(order('this', { pays: true }))).toBeUndefined();
      getDoc.mockResolvedValue({ status: 'end' });
      flow = TestBed.runInInjectionContext(() => new DocumentFlow());
      expect(await run('this', { pays: true }), 'and orders nothing twice when he comes back').toBe('7');
    });
  });
});
