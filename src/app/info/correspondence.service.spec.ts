import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { confirmCancel, customerLeft, refusedForGood } from '@app/core/api/silent-errors';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { CorrespondenceService } from './correspondence.service';
import type { NewMail } from './correspondence.types';

const file = (name: string) => ({ name, file: new File([name], name) });

describe('CorrespondenceService', () => {
  /** What the bank answers from now on; an Error refuses. */
  let bank: Record<'unread' | 'inbox' | 'outbox' | 'read' | 'create' | 'file', unknown>;
  let steps: string[];
  const confirmDocument = vi.fn();
  let service: CorrespondenceService;
  let letter: NewMail;
  let send: (letter: NewMail) => Promise<void>;

  const ask = (path: string, body?: unknown): Promise<unknown> => {
    const step = /unread$/.test(path)
      ? 'unread'
      : path.includes('doc_type=mail2client')
        ? 'inbox'
        : path.includes('doc_type=mail2bank')
          ? 'outbox'
          : path.includes('/read/')
            ? 'read'
            : path.endsWith('attachment')
              ? 'file'
              : 'create';
    const name = body instanceof FormData ? (body.get('file') as File).name : '';
    steps.push(name ? `${step} ${name} of ${(body as FormData).get('id') as string}` : step);
    const answer = bank[name === 'b.txt' ? 'file' : step === 'file' ? 'read' : step];
    return answer instanceof Error ? Promise.reject(answer) : Promise.resolve(answer);
  };
  const sent = (): string[] => steps.filter((step) => /^(create|confirm|file)/.test(step));
  const shown = (): unknown => service.inboxMail$.value?.map(({ id, unread }) => (unread ? `${id} unread` : id));

  beforeEach(() => {
    steps = [];
    letter = { caption: 'Вопрос', description: 'Где мои тарифы?', attachments: [file('a.txt'), file('b.txt')] };
    bank = {
      unread: { count: '2', unreadMails: [{ id: '15', requiredReading: 'true' }, { id: '16' }] },
      inbox: { mail2ClientFl: [{ id: '15', description: ' Текст\nписьма ' }, { id: '16' }, {}, null, { id: '17' }] },
      outbox: {},
      read: undefined,
      create: { id: '70', docType: 'mail2bank' },
      file: undefined,
    };
    confirmDocument.mockReset().mockImplementation((id: string) => {
      steps.push(`confirm ${id}`);
      return Promise.resolve({ type: 'NOTIFY', result: 'success' });
    });
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { get: ask, post: ask, put: ask } },
        { provide: ConfirmService, useValue: { confirmDocument } },
        { provide: LoaderControlService, useValue: { during: <T>(work: T) => work } },
      ],
    });
    service = TestBed.inject(CorrespondenceService);
    const flow = TestBed.runInInjectionContext(() => new DocumentFlow());
    send = (letter) => service.sendMail(letter, flow);
  });

  it('tells letters as screens show them, whether the bank sends none, one or several', async () => {
    bank.outbox = {
      mail2BankFl: {
        id: '3',
        description: 404,
        createstamp: '2026-03-05T23:59:59.000',
        attachments: [{ id: '1', fileName: 'a.pdf' }, { id: '5' }, {}],
      },
    };
    await service.searchMail$();
    expect(shown()).toEqual(['15 unread', '16 unread', '17']);
    expect(service.inboxMail$.value?.[0]).toMatchObject({ description: 'Текст\nписьма', attachments: [] });
    expect(service.outboxMail$.value).toEqual([
      {
        id: '3',
        docType: 'mail2bank',
        description: '404',
        createstamp: '05.03.2026',
        attachments: [
          { id: '1', fileName: 'a.pdf' },
          { id: '5', fileName: 'Файл 5' },
        ],
      },
    ]);
    expect(service.unread$.value?.unreadMails[0]).toEqual({ id: '15', requiredReading: true });
  });

  it.each([
    ['a letter that was unread', '15', 1, ['15', '16 unread', '17']],
    ['one that was not', '17', 2, ['15 unread', '16 unread', '17']],
  ])('counts %s as read once, also when the lists are shown again', async (_, id, count, list) => {
    await service.searchMail$();
    await service.readMail(id);
    await service.readMail(id);
    expect([service.unread$.value?.count, shown()]).toEqual([count, list]);
    await service.searchMail$();
    expect([service.unread$.value?.count, shown()]).toEqual([count, list]);
  });

  it.each([
    ['is loading the lists anew', () => service.searchMail(true)],
    ['has asked for the unread letters anew', () => service.searchUnread(true)],
  ])('shows a letter that came since the last time when somebody else %s', async (_, ask) => {
    await service.searchMail$();
    bank.inbox = new Promise((resolve) => setTimeout(() => resolve({ mail2ClientFl: { id: '18' } })));
    ask();
    await service.searchMail$();
    expect(shown()).toEqual(['18']);
    expect(steps.filter((step) => step === 'inbox')).toHaveLength(2);
  });

  it('marks no letter as read when the request for the unread ones failed, until it is opened', async () => {
    bank.unread = new Error();
    await service.searchMail$();
    await service.readMail('16');
    expect(service.inboxMail$.value?.map(({ unread }) => unread)).toEqual([undefined, false, undefined]);
  });

  it('leaves a letter unread when the bank did not hear of it', async () => {
    await service.searchMail$();
    bank.read = new Error();
    await service.readMail('15');
    expect(service.unread$.value?.count).toBe(2);
  });

  it('shows the letters it had after a failed reload, and asks again the next time', async () => {
    await service.searchMail$();
    bank.inbox = new Error('no answer');
    await expect(service.searchMail$(true)).rejects.toThrow('no answer');
    expect(shown()).toHaveLength(3);
    expect(service.searchFailed()).toBe(true);

    bank.inbox = { mail2ClientFl: { id: '18' } };
    bank.unread = new Error('unread letters alone hold nothing back');
    await service.searchMail$();
    expect(shown()).toEqual(['18']);
    expect(service.searchFailed()).toBe(false);
  });

  it('shows the letters that come after a newer search has failed', async () => {
    const late = Promise.withResolvers();
    bank.inbox = late.promise;
    const first = service.searchMail$();
    bank.inbox = new Error('no answer');
    await expect(service.searchMail$(true)).rejects.toThrow('no answer');
    expect(shown()).toBeUndefined();
    late.resolve({ mail2ClientFl: { id: '15' } });
    await first;
    expect(shown()).toEqual(['15 unread']);
  });

  describe('sending', () => {
    const files = ['file a.txt of 70', 'file b.txt of 70'];

    it('creates one letter for two taps, then has it confirmed, then sends its files', async () => {
      // He doesn't wait for the lists.
      bank.outbox = new Promise(() => undefined);
      const first = send(letter);
      void send(letter);
      await first;
      expect(sent()).toEqual(['create', 'confirm 70', ...files]);
      await send(letter);
      expect(sent().filter((step) => step === 'create')).toHaveLength(2);
    });

    it.each<[string, () => unknown, string[]]>([
      ['was not created', () => (bank.create = new Error()), ['create', 'confirm 70', ...files]],
      ['was not confirmed', () => confirmDocument.mockRejectedValueOnce(confirmCancel), ['confirm 70', ...files]],
      ['lacks a file', () => (bank.file = new Error()), ['file b.txt of 70']],
    ])('goes on with a letter that %s', async (_, trouble, rest) => {
      const before = { ...bank };
      trouble();
      await expect(send(letter)).rejects.toBeDefined();
      Object.assign(bank, before);
      steps = [];
      await send({ ...letter });
      expect(sent()).toEqual(rest);
    });

    it('says that the letter has gone without a file, and shows it among those sent', async () => {
      bank.file = Object.assign(new Error(), { errorText: 'Хранилище занято' });
      bank.outbox = { mail2BankFl: { id: '70' } };
      const errorText = expect.stringMatching(/^Письмо отправлено.*b\.txt: Хранилище занято/s) as string;
      await expect(send(letter)).rejects.toMatchObject({ errorText });
      await vi.waitFor(() => expect(service.outboxMail$.value).toMatchObject([{ id: '70' }]));
    });

    it('creates another letter when the customer changed his words', async () => {
      confirmDocument.mockRejectedValueOnce(confirmCancel);
      await expect(send(letter)).rejects.toBe(confirmCancel);
      await send({ ...letter, description: 'Уже нашёл' });
      expect(sent()).toEqual(['create', 'create', 'confirm 70', ...files]);
    });

    it('sends nothing more of a letter that the bank refused', async () => {
      confirmDocument.mockResolvedValueOnce({ type: 'NOTIFY', result: 'error' });
      await expect(send(letter)).rejects.toBe(refusedForGood);
      expect(sent()).toEqual(['create']);
    });
  });

  it('keeps nothing of a customer who has left, nor what was on its way for him', async () => {
    await service.searchMail$();
    const { promise, resolve } = Promise.withResolvers();
    bank.inbox = promise;
    const search = service.searchMail$(true);
    const sending = send(letter);
    TestBed.inject(CustomerSession).end();
    resolve({ mail2ClientFl: { id: 'his' } });
    await expect(search).rejects.toBe(customerLeft);
    await expect(sending).rejects.toBe(customerLeft);
    expect([service.unread$.value, shown(), service.outboxMail$.value]).toEqual([undefined, undefined, undefined]);
    expect(sent()).toEqual(['create']);
  });
});
