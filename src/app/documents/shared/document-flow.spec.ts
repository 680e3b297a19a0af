import { EnvironmentInjector, createEnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { AppHelper } from '@app/core/app/app-helper.service';
import { AuthService } from '@app/core/auth/auth.service';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { UserDataService } from '@app/core/customer/user-data.service';
import { Outcomes } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { SecureStorageService } from '@app/core/storage/secure-storage.service';
import { failureText } from '@app/core/utils/errors';
import { ProductsService } from '@app/accounts/products.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { DocumentService } from '../document.service';
import { DocumentFlow, PerhapsDone } from './document-flow';
import type { DocumentOrder } from './document-flow.types';
import { StoreFailure, type UnansweredOrder, UnansweredOrders } from './unanswered-orders';

const paid = { type: 'NOTIFY', result: 'success' };
const perhapsDone = expect.stringMatching(/^Ошибка сервера\n.+дважды операция не выполнится/);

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
        { provide: AlertsService, useValue: { showFailure, showUnsuccessAlert: vi.fn() } },
        { provide: LoaderControlService, useValue: { during: <T>(work: T) => work } },
      ],
    });
    flow = TestBed.runInInjectionContext(() => new DocumentFlow());
  });
  afterEach(() => void vi.useRealTimers());

  /** Runs the order and the fake timers; gives the id of the executed document. */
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
    // The page with the result is still to come: the back key waits for it.
    expect([flow.busy(), navigation.staying(), TestBed.inject(Outcomes).isUnread()]).toEqual([false, false, true]);
  });

  it.each([
    ['the code was cancelled', () => Promise.reject('confirmCancel'), 0, '7'],
    ['no attempts are left', () => Promise.reject({ type: 'NOTIFY', result: 'leftAttempts' }), 0, '7'],
    ['the bank refused the request', () => Promise.reject({ errorText: 'Сервис недоступен' }), 1, '7'],
    ['the bank refused for good', () => Promise.resolve({ type: 'NOTIFY', result: 'error' }), 0, '8'],
  ])('when %s, the next tap confirms the same document if it can, else a new one', async (_, outcome, alerts, id) => {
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
  ])('keeps, changes or replaces the document by the request: %s', async (_, request, edits, calls, id) => {
    confirmDocument.mockRejectedValueOnce('confirmCancel');
    await run({ sum: 5, files: [file] }, { edits });
    expect(await run(request, { edits })).toBe(id);
    expect(create.mock.calls.map(([earlier]) => earlier)).toEqual(calls.map(([earlier]) => earlier));
  });

  it('changes a document again when the answer to its last change was lost', async () => {
    confirmDocument.mockRejectedValueOnce('confirmCancel');
    await run('this', { edits: true });
    create.mockRejectedValueOnce(new Error('no connection'));
    await run('that', { edits: true });
    await run('this', { edits: true });
    expect(create).toHaveBeenCalledTimes(3);
  });

  it('confirms the document that `create` made, but never a draft', async () => {
    const asked = order({ terms: 1 });
    expect(await flow.create(asked)).toMatchObject({ id: '7' });
    expect(await flow.draft(asked)).toMatchObject({ id: '8' });
    expect(confirmDocument).not.toHaveBeenCalled();
    expect(await run({ terms: 1 })).toBe('7');
    expect(create).toHaveBeenCalledTimes(2);
  });

  it('confirms several documents with one code in the default module, and none where the bank wants no code', async () => {
    create.mockResolvedValueOnce({ id: '7', ids: ['7', '8'], docType: 'doc_pay', docModule: 'gis' });
    expect(await run()).toBe('7');
    expect(confirmDocument).toHaveBeenCalledExactlyOnceWith(['7', '8'], 'doc_pay', expect.anything());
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
      ['is in an unknown state, as an unsigned loan may be', 'approved', perhapsDone, '7'],
      ['is about to be refused', 'for_decline', perhapsDone, '7'],
      ['is refused', 'decline', 'Нет средств', '8'],
      ['is refused without a reason', 'antifraud_decline', 'Банк отклонил операцию', '8'],
    ])('tells of a document that %s, and the next tap pays nothing twice', async (_, state, text, next) => {
      states(state);
      expect(await run()).toBeUndefined();
      expect(showFailure.mock.calls).toEqual([[expect.objectContaining({ errorText: text })]]);
      expect(resetProductsCacheTimer).toHaveBeenCalled();
      expect(await run()).toBe(next);
      expect(create).toHaveBeenCalledTimes(next === '8' ? 2 : 1);
    });

    it('lets a later tap that only creates know that the order is done', async () => {
      states(lost);
      await run();
      states('end');
      const created = flow.create(order('this'));
      await vi.runAllTimersAsync();
      expect(await created).toMatchObject({ id: '7', confirmed: true });
      expect(await run()).toBe('7');
      expect([create.mock.calls.length, confirmDocument.mock.calls.length]).toEqual([1, 1]);
    });

    it("checks the document's status when a second code is refused: the first may have paid", async () => {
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

  it('hands failures on to a caller that shows them itself', async () => {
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
      expect(await flow.run(order('this'))).toBeUndefined();
    });
  });
});

describe('DocumentFlow, of orders whose answer may be lost', () => {
  const pays = { title: 'Перевод себе', sum: '1500', currency: '810' };
  const words = 'Перевод себе, 1\u00a0500,00\u00a0₽';
  const accepted = `Предыдущая операция уже принята банком: ${words}.`;
  const inDoubt = `Возможно, предыдущая операция уже выполняется: ${words}.`;
  const question = (...entries: string[]): string => [...entries, 'Отправить ещё одну?'].join('\n\n');
  const warning = expect.stringContaining('Возможно, операция уже выполняется');
  const minute = 60_000;

  /** What the bank answers to the request for a code, and to each code. */
  const answers = {
    asks: () => ({ type: 'NOTIFY' }),
    needsNone: () => ({ type: 'NONE' }),
    right: () => ({ success: 'true' }),
    wrong: () => ({ success: 'false', leftAttempts: '2' }),
    lastWrong: () => ({ success: 'false', leftAttempts: '0' }),
    forGood: () => ({ success: 'false', leftAttempts: '2', message: '3032: Отклонено' }),
    mute: () => ({ success: 'false', leftAttempts: '2', message: '3032: ' }),
    refuses: () => Promise.reject({ errorText: 'Отказ' }),
    lost: () => Promise.reject({}),
    rightUnderLock: () => (screen.destroy(), { success: 'true' }),
    asksUnderLock: () => (screen.destroy(), { type: 'NOTIFY' }),
  };
  type Answer = keyof typeof answers;

  const [create, getDoc, ask] = [vi.fn(), vi.fn(), vi.fn()];
  const store = { getForSure: vi.fn(), set: vi.fn(), remove: vi.fn(), logOutEvent$: new Subject<void>() };
  let stored: UnansweredOrder[];
  let customer: string;
  let script: Answer[];
  /** What the customer has read, and what the store held as each request left. */
  let told: unknown[];
  let storedAtSending: string[][];
  let screen: EnvironmentInjector;
  let flow: DocumentFlow;

  const listed = (): string[] => stored.map(({ id }) => id);

  function openScreen(): void {
    screen = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    flow = runInInjectionContext(screen, () => new DocumentFlow());
  }

  function startApp(): void {
    const send = async (): Promise<unknown> => {
      storedAtSending.push(listed());
      return answers[script.shift()!]();
    };
    const alerts = {
      ask,
      showFailure: (error: unknown) => told.push(failureText(error)),
      showUnsuccessAlert: (text: string) => told.push(text),
      showBlockedAlert: () => told.push('blocked'),
      // With nothing more to come the customer closes the prompt.
      showConfirmSmsAlert: () => (script.length ? Promise.resolve({ code: '1' }) : Promise.reject('confirmCancel')),
    };
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { get: send, put: send } },
        { provide: AuthService, useValue: { clearAuthInfo: () => TestBed.inject(CustomerSession).end() } },
        { provide: SecureStorageService, useValue: store },
        { provide: UserDataService, useValue: { getClientInfo: async () => ({ id: customer }), userData: {} } },
        { provide: DocumentService, useValue: { getDoc } },
        { provide: ProductsService, useValue: { resetProductsCacheTimer: vi.fn() } },
        { provide: AlertsService, useValue: alerts },
        { provide: LoaderControlService, useValue: { during: <T>(work: T) => work } },
      ],
    });
    openScreen();
  }

  /** One tap, and all that the customer reads after it. `state` is that of every document; none: it can't be read. */
  async function tap(bank: Answer[], state?: string, more: Partial<DocumentOrder> = {}): Promise<unknown[]> {
    [script, told] = [[...bank], []];
    getDoc.mockImplementation(() => (state ? Promise.resolve({ status: state }) : Promise.reject({})));
    const ordered = flow.run({ request: 'this', pays, create, ...more });
    await vi.runAllTimersAsync();
    const document = await ordered;
    if (!document) return told;
    // The result page tells it, unless an outside page comes first.
    if (!more.confirmedOutside) await TestBed.inject(UnansweredOrders).strikeOut(document.id);
    return [...told, `done ${document.id}`];
  }

  const decides = (role: 'send' | 'cancel') =>
    ask.mockImplementation(async ({ message }) => (told.push(message), { role }));
  const loseAnswer = (more?: Partial<DocumentOrder>) => tap(['asks', 'lost'], undefined, more);

  beforeEach(() => {
    vi.resetAllMocks();
    vi.useFakeTimers();
    [stored, storedAtSending, customer] = [[], [], 'anna'];
    let id = 6;
    create.mockImplementation(async () => ({ id: `${++id}`, docType: 'doc_pay', cardNumber: '2200120000007710' }));
    store.getForSure.mockImplementation(async () => stored);
    store.set.mockImplementation(async (_, list) => !!(stored = JSON.parse(JSON.stringify(list))));
    store.remove.mockImplementation(async () => !!(stored = []));
    decides('cancel');
    startApp();
  });
  afterEach(() => void vi.useRealTimers());

  it('lists an order before each request that could carry it out, and stores nothing of its content', async () => {
    const sentAt = Date.now();
    await tap(['asks', 'wrong', 'lost']);
    expect(storedAtSending).toEqual([['7'], ['7'], ['7']]);
    expect(stored).toEqual([{ id: '7', docType: 'doc_pay', customer: 'anna', sentAt, words }]);
  });

  it.each<[string, Answer[], string | undefined, unknown[], string[]]>([
    ['a right code', ['asks', 'right'], undefined, ['done 7'], []],
    ['no need of a code', ['needsNone'], undefined, ['done 7'], []],
    ['a closed prompt', ['asks'], undefined, [], []],
    ['a wrong code', ['asks', 'wrong'], undefined, [], []],
    ['the last wrong code', ['asks', 'lastWrong'], undefined, ['blocked'], []],
    ['a refusal for good', ['asks', 'forGood'], 'new', ['Отклонено'], []],
    ['a refusal for good of a code that has paid', ['asks', 'forGood'], 'end', ['done 7'], []],
    ['a refusal for good, with nothing to be read', ['asks', 'forGood'], undefined, ['Отклонено'], ['7']],
    ['a refused code', ['asks', 'refuses'], undefined, ['Отказ'], []],
    ['a refused request for a code', ['refuses'], 'new', ['Отказ'], []],
    ['a refused request for a code that has paid', ['refuses'], 'end', ['done 7'], []],
    ['a refused request for a code that may have paid', ['refuses'], undefined, [warning], ['7']],
    ['a refused request for a code, in an unknown state', ['refuses'], 'approved', [warning], ['7']],
    ['a lost request for a code', ['lost'], 'new', [warning], ['7']],
    ['a refusal for good without words', ['asks', 'mute'], 'new', ['Банк отклонил операцию'], []],
    ['a lost answer', ['asks', 'lost'], undefined, [warning], ['7']],
    ['a lost answer, read as taken', ['asks', 'lost'], 'send', ['done 7'], []],
    ['a lost answer, read as refused', ['asks', 'lost'], 'decline', ['Банк отклонил операцию'], []],
    ['the lock before the prompt', ['asksUnderLock'], undefined, [], []],
    ['the lock before the success', ['asks', 'rightUnderLock'], undefined, [], ['7']],
  ])('tells the customer the outcome, and keeps the list right, after %s', async (_, bank, state, read, list) => {
    expect([await tap(bank, state), listed()]).toEqual([read, list]);
  });

  it.each<[string, Answer[], string | undefined, unknown[], string[]]>([
    ['the first code has paid', [], 'end', ['done 7'], []],
    ['nothing can be read', [], undefined, [warning], ['7']],
    ['the document is refused', [], 'decline', ['Банк отклонил операцию'], []],
    ['a second code is right', ['asks', 'right'], 'new', ['done 7'], []],
    ['the prompt is closed', ['asks'], 'new', [], ['7']],
    ['a second code is refused', ['asks', 'refuses'], 'new', [warning], ['7']],
    ['a second code is refused for good', ['asks', 'forGood'], 'new', ['Отклонено'], ['7']],
    ['an unknown state turns out to wait for a code', ['asks', 'right'], 'approved', ['done 7'], []],
    ['an unknown state meets a refusal', ['refuses'], 'approved', [warning], ['7']],
    ['an unknown state meets a refusal for good', ['asks', 'forGood'], 'approved', [warning], ['7']],
    ['the attempts run out', ['asks', 'lastWrong'], 'new', ['blocked'], ['7']],
  ])('asks no question at a second tap, and makes no new document, when %s', async (_, bank, state, read, list) => {
    await loseAnswer();
    expect([await tap(bank, state), listed(), create.mock.calls.length]).toEqual([read, list, 1]);
    expect(flow.mayBeDone()).toBe(list.length > 0);
  });

  it('knows that a lost request for a code has done nothing once the bank asks for one', async () => {
    await tap(['lost'], 'new');
    expect([listed(), flow.mayBeDone()]).toEqual([['7'], true]);
    expect([await tap(['asks'], 'new'), listed(), flow.mayBeDone()]).toEqual([[], [], false]);
  });

  it.each<[Answer, boolean]>([
    ['refuses', true],
    ['forGood', true],
    ['forGood', false],
  ])('looks for what the first code did when the second one ends in "%s" (pays: %s)', async (answer, costs) => {
    const more = costs ? {} : { pays: undefined };
    await loseAnswer(more);
    getDoc.mockResolvedValueOnce({ status: 'new' });
    expect(await tap(['asks', answer], 'end', more)).toEqual(['done 7']);
  });

  it('pays nothing at another tap after a success, and reads nothing while the list is empty', async () => {
    await tap(['needsNone']);
    expect(TestBed.inject(ProductsService).resetProductsCacheTimer, 'home shows new balances').toHaveBeenCalled();
    expect(await tap(['needsNone'])).toEqual([]);
    openScreen();
    expect(await tap(['needsNone'])).toEqual(['done 8']);
    expect(getDoc).not.toHaveBeenCalled();
  });

  it.each<[string | undefined, number, 'send' | 'cancel', unknown[], string[]]>([
    ['end', 1, 'cancel', [question(accepted)], ['7']],
    ['end', 1, 'send', [question(accepted), 'done 8'], []],
    ['end', 23 * 60, 'cancel', [question(accepted)], ['7']],
    ['end', 24 * 60, 'cancel', ['done 8'], []],
    ['new', 9, 'cancel', [question(inDoubt)], ['7']],
    ['new', 9, 'send', [question(inDoubt), 'done 8'], ['7']],
    ['new', 10, 'cancel', ['done 8'], []],
    [undefined, 9, 'send', [question(inDoubt), 'done 8'], ['7']],
    [undefined, 10, 'cancel', [question(inDoubt)], ['7']],
    [undefined, 10, 'send', [question(inDoubt), 'done 8'], []],
    ['antifraud_suspicious', 60, 'cancel', [question(inDoubt)], ['7']],
    ['approved', 60, 'cancel', [question(inDoubt)], ['7']],
    ['decline', 1, 'cancel', ['done 8'], []],
  ])('before the next order, with one that reads "%s" after %i minutes: %s', async (state, age, role, read, list) => {
    await loseAnswer();
    vi.advanceTimersByTime(age * minute);
    startApp();
    decides(role);
    const cancelled = vi.fn();
    expect([await tap(['needsNone'], state, { cancelled }), listed()]).toEqual([read, list]);
    expect(create).toHaveBeenCalledTimes(read.includes('done 8') ? 2 : 1);
    expect(cancelled).not.toHaveBeenCalled();
  });

  it('asks about a card transfer from which the bank still hears nothing, until he sends another order', async () => {
    await tap([], undefined, {
      confirmedOutside: true,
      create: async () => ({ id: '5', docType: 'p2p', docModule: 'best2pay' }),
    });
    vi.advanceTimersByTime(60 * minute);
    for (const role of ['cancel', 'send'] as const) {
      openScreen();
      decides(role);
      expect(await tap(['needsNone'], 'new')).toEqual([question(inDoubt), ...(role === 'send' ? ['done 7'] : [])]);
    }
    expect(listed()).toEqual([]);
  });

  it('asks one question about all entries, after the bank has had time to act', async () => {
    decides('send');
    await loseAnswer();
    await loseAnswer({ request: 'that' });
    getDoc.mockResolvedValueOnce({ status: 'new' }).mockResolvedValueOnce({ status: 'new' });
    expect(await tap([], 'end', { request: 'a third', confirmedOutside: true })).toEqual([
      question(accepted, accepted),
      'done 9',
    ]);
    expect(listed(), 'what is confirmed outside stays for its result page').toEqual(['9']);
  });

  it('forgets an order when the lock falls before its outside page could open', async () => {
    store.set.mockImplementationOnce(async (_, list) => (screen.destroy(), !!(stored = list)));
    expect(await tap([], undefined, { confirmedOutside: true })).toEqual([]);
    expect(listed()).toEqual([]);
  });

  it('names an order by what the bank has created', async () => {
    await loseAnswer({ pays: ({ id }) => ({ title: 'Оплата', sum: id, currency: '810' }) });
    expect(stored).toMatchObject([{ words: 'Оплата, 7,00\u00a0₽' }]);
  });

  it('keeps an order until its result page has told the outcome', async () => {
    script = ['needsNone'];
    await flow.run({ request: 'this', pays, create });
    expect(listed()).toEqual(['7']);
  });

  it('asks about earlier orders only once, also when the prompt for the code is closed in between', async () => {
    await loseAnswer();
    openScreen();
    decides('send');
    const created = flow.create({ request: 'this', pays, create });
    await vi.runAllTimersAsync();
    await created;
    await tap(['asks'], 'new');
    expect(await tap(['asks', 'right'], 'new')).toEqual(['done 8']);
    expect(ask).toHaveBeenCalledOnce();
  });

  it.each([
    ['pays', pays, [question(accepted), 'done 8']],
    ['costs nothing', undefined, ['done 8']],
  ])('makes a new document for a changed order that %s', async (_, pays, read) => {
    await loseAnswer({ pays, edits: true });
    decides('send');
    expect(await tap(['asks', 'right'], 'end', { request: 'that', pays, edits: true })).toEqual(read);
    expect(create).toHaveBeenLastCalledWith(undefined);
    expect(flow.mayBeDone(), 'the first one').toBe(true);
  });

  it('keeps a document listed as unanswered when another screen asks for its code again', async () => {
    const more = { create: async () => ({ id: '5', docType: 'doc_pull' }) };
    await loseAnswer(more);
    openScreen();
    decides('send');
    await tap(['asks'], 'new', more);
    expect(listed()).toEqual(['5']);
  });

  it.each([
    ['has paid', 'end', [], ['done 5'], []],
    ['has come to nothing yet', 'new', ['asks', 'right'], ['done 5'], []],
    ['is refused', 'decline', [], ['Банк отклонил операцию'], []],
    ["can't be read", undefined, [], [warning], ['5']],
  ] as const)(
    'asks about no "other one" when an order that the bank made itself %s',
    async (_, state, bank, read, list) => {
      const existing = { id: '5', docType: 'doc_pull' };
      const more = { existing, create: async () => existing };
      await loseAnswer(more);
      startApp();
      expect([await tap([...bank], state, more), listed()]).toEqual([read, list]);
    },
  );

  it('trusts the refusal of a free order, and neither lists such an order nor asks before it', async () => {
    await loseAnswer();
    openScreen();
    expect(await tap(['refuses'], 'approved', { pays: undefined })).toEqual(['Отказ']);
    await loseAnswer({ pays: undefined });
    expect(listed()).toEqual(['7']);
  });

  it("hides a customer's entries from other customers, and keeps them for him", async () => {
    await loseAnswer();
    customer = 'timur';
    openScreen();
    expect(await tap(['needsNone'], 'end')).toEqual(['done 8']);
    customer = 'anna';
    openScreen();
    expect(await tap(['needsNone'], 'end')).toEqual([question(accepted)]);
  });

  it('sends nothing that the phone has not written down, and says so', async () => {
    store.set.mockResolvedValueOnce(false);
    expect(await tap(['needsNone'])).toEqual([expect.stringContaining('Запрос в банк не отправлен')]);
    expect(storedAtSending).toEqual([]);
    await loseAnswer();
    store.set.mockResolvedValueOnce(false);
    expect(await tap([], 'new'), 'the code before may still pay').toEqual([warning]);
    expect(await tap(['asks', 'right'], 'new')).toEqual(['done 7']);
  });

  it('orders nothing while nobody can tell what is in doubt, and reads the list anew at the next tap', async () => {
    await loseAnswer();
    startApp();
    store.getForSure.mockRejectedValueOnce({ errorText: 'Не удалось прочитать' });
    expect(await tap(['needsNone'], 'end')).toEqual(['Не удалось прочитать']);
    expect(create).toHaveBeenCalledOnce();
    expect(await tap(['needsNone'], 'end')).toEqual([question(accepted)]);
  });

  it('asks once about a list that the phone has lost, and removes it when the customer has sent his order', async () => {
    await loseAnswer();
    store.getForSure.mockImplementation(async (_, ifLost) => ifLost);
    const lost = question('Возможно, предыдущая операция уже выполняется.');
    for (const role of ['cancel', 'send'] as const) {
      startApp();
      decides(role);
      expect(listed()).toEqual(['7']);
      expect(await tap(['needsNone'], 'end')).toEqual(role === 'send' ? [lost, 'done 8'] : [lost]);
    }
    openScreen();
    expect([await tap(['needsNone']), listed()]).toEqual([['done 9'], []]);
  });

  it.each([
    ['a second later', () => vi.advanceTimersByTimeAsync(1000)],
    ['as the app leaves the view', () => TestBed.inject(AppHelper).appState$.next({ isActive: false, type: 'pause' })],
    ['at the next look', () => TestBed.inject(UnansweredOrders).list()],
  ])('writes again what an iPhone has dropped by a refused change: %s', async (_, pass) => {
    await loseAnswer();
    const change = TestBed.inject(UnansweredOrders).enter({ id: '8', docType: 'doc_pay' }, '');
    store.set.mockImplementationOnce(async () => !!(stored = []).length);
    await expect(change).rejects.toBeInstanceOf(StoreFailure);
    expect(listed()).toEqual([]);
    await pass();
    await vi.advanceTimersByTimeAsync(0);
    expect(listed()).toEqual(['7']);
  });

  it('writes the list anew once an iPhone without its screen lock has deleted it', async () => {
    await loseAnswer();
    stored = [];
    store.logOutEvent$.next();
    await vi.runAllTimersAsync();
    expect(listed()).toEqual(['7']);
  });

  it('counts the age of an order anew when the clock of the phone was ahead', async () => {
    vi.setSystemTime(Date.now() + 30 * 24 * 60 * minute);
    await loseAnswer();
    vi.setSystemTime(Date.now() - 30 * 24 * 60 * minute);
    startApp();
    expect(await tap(['needsNone'], 'end')).toEqual([question(accepted)]);
    vi.advanceTimersByTime(24 * 60 * minute);
    startApp();
    expect(await tap(['needsNone'], 'end')).toEqual(['done 8']);
  });
});
