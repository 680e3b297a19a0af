import { TestBed } from '@angular/core/testing';
import { AlertController } from '../navigation/overlay-controllers';
import { push, type PushEntry } from '@app/platform/push';
import { pushInBrowser } from '@app/platform/push.browser';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '../api/api.service';
import { AuthService } from '../auth/auth.service';
import { CustomerSession } from '../customer/customer-session';
import { UserDataService } from '../customer/user-data.service';
import { NavigationService } from '../navigation/navigation.service';
import { filterPushList, preparePushList } from './push-history';
import { PushNotificationsService } from './push-notifications.service';
import type { PushHistoryItem } from './push.types';

let chatPush = { event_id: 'e0', cloud_id: 'c1', title: 'Сообщение из чата', body: 'Здравствуйте' };

describe('PushNotificationsService', () => {
  const get = vi.fn();
  const put = vi.fn();
  const post = vi.fn();
  const create = vi.fn();
  const signedIn = vi.fn();
  let pushes: PushNotificationsService;
  let client: string;

  beforeEach(async () => {
    vi.resetAllMocks();
    localStorage.clear();
    await push.deleteAllPushHistory();
    chatPush = { ...chatPush, event_id: crypto.randomUUID() };
    client = 'one';
    signedIn.mockReturnValue(true);
    post.mockResolvedValue(undefined);
    create.mockResolvedValue({ present: vi.fn() });
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { get, put, post } },
        { provide: UserDataService, useValue: { getClientInfo: () => Promise.resolve({ id: client }) } },
        { provide: AlertController, useValue: { create } },
        { provide: AuthService, useValue: { checkUserLogon: signedIn, getDeviceId: () => Promise.resolve('d 1') } },
      ],
    });
    pushes = TestBed.inject(PushNotificationsService);
    await pushes.init();
  });
  afterEach(() => vi.restoreAllMocks());

  it('asks for the chat when the customer has tapped a push about it', async () => {
    await pushInBrowser.receive(chatPush, true);
    await vi.waitFor(async () => {
      expect(post).toHaveBeenCalledWith('public/json?service=push_status', {
        ...{ cloud_id: 'c1', event_id: chatPush.event_id, push_status: 'read' },
      });
      expect((await push.getAllPushHistory())[0]).toMatchObject({ id: chatPush.event_id, readed: 1 });
    });
    expect(create).toHaveBeenCalledWith(expect.objectContaining({ header: 'Сообщение из чата' }));
    expect(pushes.chatWaits$.value).toBe(true);
  });

  it('shows a push that is tapped while the PIN page comes in after the password, when no lock is to fall', async () => {
    signedIn.mockReturnValue(false);
    vi.spyOn(TestBed.inject(NavigationService), 'locked').mockReturnValue(true);
    await pushInBrowser.receive(chatPush, true);
    await vi.waitFor(() => expect(create).toHaveBeenCalled());
  });

  it.each([true, 'true', false, 'false'])(
    'knows whether the phone is registered when the bank writes %j',
    async (registered) => {
      get.mockResolvedValue({ registered });
      expect(await pushes.checkDevice()).toMatchObject({ registered: String(registered) === 'true' });
    },
  );

  it('keeps the history of a customer, and shows none of it to the next one', async () => {
    await pushInBrowser.receive(chatPush, false);
    await pushes.loadHistory(true);
    expect(pushes.notificationsList$.value).toHaveLength(1);
    await pushes.loadHistory(true);
    expect(pushes.unreadCount$.value).toBe(1);
    client = 'two';
    await pushes.loadHistory(true);
    expect([pushes.notificationsList$.value, pushes.unreadCount$.value]).toEqual([[], 0]);
    expect(await push.getAllPushHistory()).toEqual([]);
  });

  it("takes in what stands in the phone's own list, unless that may still hold another customer's", async () => {
    const taken = vi.spyOn(push, 'keepDelivered');
    await pushes.loadHistory();
    expect(taken).toHaveBeenCalledOnce();
    client = 'two';
    vi.spyOn(push, 'clearAllNotifications').mockRejectedValueOnce(new Error('not registered'));
    await pushes.loadHistory();
    expect(taken).toHaveBeenCalledOnce();
    await pushes.loadHistory();
    expect(taken).toHaveBeenCalledTimes(2);
  });

  it('shows nothing of a customer who has left, also while nobody knows who came after him', async () => {
    await pushInBrowser.receive(chatPush, false);
    await pushes.loadHistory(true);
    TestBed.inject(CustomerSession).end();
    client = '';
    await pushes.loadHistory(true);
    expect([pushes.notificationsList$.value, pushes.unreadCount$.value]).toEqual([undefined, undefined]);
  });

  it('counts each push once, and each read one once', async () => {
    const counts: unknown[] = [];
    pushes.unreadCount$.subscribe((count) => counts.push(count));
    pushes.onPushDelivered().subscribe((count) => pushes.setUnreadCount(count + 1));
    pushes.onPushRead().subscribe((count) => pushes.setUnreadCount(count - 1));
    for (const id of ['1', '1', '2']) pushes.pushDelivered$.next({ id });
    await pushInBrowser.receive({ event_id: '3', title: 'Вход' }, true);
    await vi.waitFor(() => expect(counts).toEqual([undefined, 1, 2, 3, 2]));
  });

  it('reports each read push once, one after another, and no more after a sign-out', async () => {
    const answers: ((answer?: unknown) => void)[] = [];
    post.mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
    for (const id of 'abcde') await pushInBrowser.receive({ event_id: id, cloud_id: 'c', title: 'Вход' }, false);
    const settled = () => new Promise((resolve) => setTimeout(resolve));
    const read = (ids: string) => {
      pushes.readAllPush(Array.from(ids, (id) => ({ id, event_id: id, cloud_id: 'c' }) as PushHistoryItem));
      return settled();
    };
    /** All that have been reported, after the answer to the last of them. */
    const reported = async (answer?: unknown): Promise<string> => {
      answers.at(-1)!(answer);
      await settled();
      return post.mock.calls.map(([, { event_id }]) => event_id).join('');
    };
    await read('ab');
    await read('abcd');
    expect(await reported()).toBe('ab');
    // If he ends the app now, the next visit goes on from there.
    expect((await push.getAllPushHistory()).map(({ reported }) => reported)).toEqual([true, ...Array(4)]);
    expect(await reported(Promise.reject({ errorText: 'Нет такого сообщения' }))).toBe('abc');
    // The next ones wait for the next look at the history.
    expect(await reported(Promise.reject(new Error('offline')))).toBe('abc');
    await read('abcde');
    expect(await reported()).toBe('abccd');

    TestBed.inject(CustomerSession).end();
    expect(await reported()).toBe('abccd');
    await read('e');
    expect(await reported()).toBe('abccde');
    signedIn.mockReturnValue(false);
    await read('f');
    expect(post).toHaveBeenCalledTimes(6);
  });

  it('registers the phone only when it may show pushes', async () => {
    vi.spyOn(push, 'hasPermission').mockResolvedValue(false);
    expect(await pushes.registrationDevice()).toBe(false);
    expect(put).not.toHaveBeenCalled();
    expect(create).toHaveBeenCalledOnce();
    expect(await pushes.registrationDevice(false)).toBe(true);
    expect(put).toHaveBeenCalledWith(
      expect.stringMatching(/registration_device\?device_id=d%201&device_name=.*&push_id=browser&platform=firebase$/),
    );
  });
});

it('groups the history by days, newest first, and finds in it', () => {
  const at = (id: string, date: string, more: Partial<PushEntry>): PushEntry => ({
    ...{ id, date: String(+new Date(date)), readed: 0 },
    ...more,
  });
  const groups = preparePushList([
    at('4', '(null)', { title: 'Вход' }),
    at('1', '2024-03-05T09:05', { caption: 'Вход', readed: 1 }),
    at('2', '2024-03-06T10:00', { title: 'Платёж', text: 'Списание' }),
    at('3', '2024-03-05T18:30', { caption: 'Вход' }),
    at('5', '2024-03-04T12:00', {}),
  ]);
  const ids = (list: typeof groups): unknown =>
    list.map(({ groupName, notifications }) => [groupName, ...notifications.map(({ id }) => id)]);
  expect(ids(groups)).toEqual([
    ['6 марта 2024', '2'],
    ['5 марта 2024', '3', '1'],
    ['4 марта 2024', '5'],
    ['', '4'],
  ]);
  expect(groups[2]?.notifications[0]?.caption).toBe('Получено новое сообщение!');
  expect(groups[1].notifications[1]).toMatchObject({ formattedTime: '09:05', readed: true, appUrl: '' });
  expect(ids(filterPushList('СПИСАНИЕ', groups))).toEqual([['6 марта 2024', '2']]);
  expect(ids(filterPushList('5 марта', groups))).toEqual([['5 марта 2024', '3', '1']]);
});
