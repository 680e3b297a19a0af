import { EnvironmentInjector, createEnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DocumentService } from '../document.service';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import { DocumentFlow } from './document-flow';

const paid = { type: 'NOTIFY', result: 'success' };

describe('DocumentFlow', () => {
  const confirmDocument = vi.fn();
  const showErrorAlert = vi.fn();
  const create = vi.fn();
  const getDocWithStatus = vi.fn();
  let flow: DocumentFlow;

  beforeEach(() => {
    vi.resetAllMocks();
    create.mockResolvedValue({ id: '7', docType: 'doc_pay' });
    confirmDocument.mockResolvedValue(paid);
    TestBed.configureTestingModule({
      providers: [
        { provide: ConfirmService, useValue: { confirmDocument } },
        { provide: DocumentService, useValue: { getDocWithStatus } },
        { provide: AlertsService, useValue: { showErrorAlert } },
        { provide: LoaderControlService, useValue: { during: <T>(work: T) => work } },
      ],
    });
    flow = TestBed.runInInjectionContext(() => new DocumentFlow());
  });

  it('makes one document of two quick taps, and holds the customer on the page meanwhile', async () => {
    const navigation = TestBed.inject(NavigationService);
    const first = flow.run({ create });
    expect([flow.busy(), navigation.staying()]).toEqual([true, true]);
    expect(await flow.run({ create })).toBeUndefined();
    expect(await first).toEqual({ id: '7', docType: 'doc_pay' });
    expect(create).toHaveBeenCalledOnce();
    expect([flow.busy(), navigation.staying()]).toEqual([false, false]);
  });

  it.each([
    ['the code was cancelled', () => Promise.reject('confirmCancel'), 0],
    ['the bank refused for good', () => Promise.resolve({ type: 'NOTIFY', result: 'error' }), 0],
    ['no attempts are left', () => Promise.reject({ type: 'NOTIFY', result: 'leftAttempts' }), 0],
    ['the bank refused the request', () => Promise.reject({ errorText: 'Сервис недоступен' }), 1],
  ])('when %s, the next tap confirms the same document', async (_, outcome, alerts) => {
    confirmDocument.mockImplementationOnce(outcome);
    expect(await flow.run({ create })).toBeUndefined();
    expect(showErrorAlert).toHaveBeenCalledTimes(alerts);
    expect(await flow.run({ create })).toMatchObject({ id: '7' });
    expect(create).toHaveBeenCalledOnce();
    expect(confirmDocument).toHaveBeenCalledTimes(2);
  });

  describe('when the answer to the code is lost', () => {
    beforeEach(() => void confirmDocument.mockRejectedValueOnce({}));

    it.each(['for_send', 'END'])('goes on with a document that is at "%s"', async (status) => {
      getDocWithStatus.mockResolvedValue({ status });
      expect(await flow.run({ create })).toMatchObject({ id: '7' });
      expect(showErrorAlert).not.toHaveBeenCalled();
    });

    it.each([
      ['the bank has not taken it', () => Promise.resolve({ status: 'new' }), 'Ошибка сервера'],
      ['nobody knows', () => Promise.reject({}), expect.stringMatching(/^Ошибка сервера\n.+дважды она не выполнится/)],
    ])('tells that %s, and the next tap confirms the same document', async (_, found, text) => {
      getDocWithStatus.mockImplementation(found);
      expect(await flow.run({ create })).toBeUndefined();
      expect(showErrorAlert.mock.calls).toEqual([[text]]);
      expect(await flow.run({ create })).toMatchObject({ id: '7' });
      expect(create).toHaveBeenCalledOnce();
    });
  });

  it('creates again only when the creation failed, an answer without an id included', async () => {
    create.mockRejectedValueOnce({ errorText: 'Недостаточно средств' }).mockResolvedValueOnce({});
    await flow.run({ create });
    expect(showErrorAlert).toHaveBeenLastCalledWith('Недостаточно средств');
    await flow.run({ create });
    expect(confirmDocument).not.toHaveBeenCalled();
    expect(await flow.run({ create })).toMatchObject({ id: '7' });
  });

  it('hands the earlier document to endpoints that edit it', async () => {
    confirmDocument.mockRejectedValueOnce('confirmCancel');
    await flow.run({ create, resend: 'edit' });
    await flow.run({ create, resend: 'edit' });
    expect(create.mock.calls).toEqual([[undefined], [{ id: '7', docType: 'doc_pay' }]]);
  });

  it('confirms nothing before the files of the document are with the bank', async () => {
    const prepare = vi.fn().mockRejectedValueOnce({ errorText: 'Файл не принят' }).mockResolvedValue(undefined);
    await flow.run({ create, prepare });
    expect(confirmDocument).not.toHaveBeenCalled();
    expect(await flow.run({ create, prepare })).toMatchObject({ id: '7' });
    expect(create).toHaveBeenCalledOnce();
  });

  describe('for a customer who has left the screen', () => {
    let screen: EnvironmentInjector;

    beforeEach(() => {
      screen = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
      flow = runInInjectionContext(screen, () => new DocumentFlow());
    });

    it('confirms nothing', async () => {
      const ordered = flow.run({ create });
      screen.destroy();
      expect(await ordered).toBeUndefined();
      expect([confirmDocument.mock.calls.length, showErrorAlert.mock.calls.length]).toEqual([0, 0]);
    });

    it('goes on with nothing when his code was right', async () => {
      confirmDocument.mockImplementation(() => {
        screen.destroy();
        return Promise.resolve(paid);
      });
      expect(await flow.run({ create })).toBeUndefined();
    });
  });
});
