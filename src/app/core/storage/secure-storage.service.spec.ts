import { TestBed } from '@angular/core/testing';
import { Capacitor } from '@capacitor/core';
import { AlertController } from '../navigation/overlay-controllers';
import { Subject } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { appState } from '@app/platform/app-state';
import { nativeStore } from '@app/platform/native-store';
import { deviceNotSecure, secureStore } from '@app/platform/secure-store';
import type { ApiErrorBody } from '../api/api.types';
import { AppHelper, type AppState } from '../app/app-helper.service';
import { LocalStore } from './local-store.service';
import { SecureStorageService } from './secure-storage.service';

interface Alert {
  message: string;
  answer(role?: string): void;
}

let alerts: Alert[];
let appState$: Subject<AppState>;

/** A start of the app on the phone, until it is done or asks something. */
async function start(): Promise<SecureStorageService> {
  TestBed.resetTestingModule();
  const asked = Promise.withResolvers<void>();
  alerts = [];
  appState$ = new Subject();
  const create = ({ message }: { message: string }) => {
    const { promise, resolve } = Promise.withResolvers<{ role?: string }>();
    alerts.push({ message, answer: (role) => resolve({ role }) });
    asked.resolve();
    return Promise.resolve({ present: () => Promise.resolve(), onDidDismiss: () => promise });
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertController, useValue: { create } },
      { provide: AppHelper, useValue: { appState$, listenAppState: () => undefined } },
    ],
  });
  const storage = TestBed.inject(SecureStorageService);
  await Promise.race([storage.init(), asked.promise]);
  return storage;
}

const settled = () => new Promise((resolve) => setTimeout(resolve, 30));

beforeEach(() => {
  localStorage.clear();
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
  vi.spyOn(console, 'error').mockReturnValue();
});

afterEach(() => vi.restoreAllMocks());

describe('values', () => {
  it.each([
    ['num_1', 'str_num_1'],
    ['', 'str_'],
    [12.5, 'num_12.5'],
    [{ id: 1, name: 'Анна' }, 'obj_{"id":1,"name":"Анна"}'],
    [[1], 'obj_[1]'],
    [false, 'bln_false'],
    [true, 'bln_true'],
  ])('%j come back from %s', async (value, text) => {
    const storage = await start();
    expect(storage.convertValueToString(value)).toBe(text);
    expect(storage.convertValueFromString(text)).toEqual(value);
  });

  it.each([undefined, null, NaN, Infinity])('%s is kept as an empty value', async (value) => {
    const storage = await start();
    expect(storage.convertValueToString(value)).toBe('');
    expect(storage.convertValueFromString('')).toBeUndefined();
  });
});

it.each([true, false])('tells missing, empty and emptied values apart (on the phone: %s)', async (onPhone) => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(onPhone);
  const storage = await start();
  await storage.set('emptied', undefined);
  await storage.set('note', '');
  expect([await storage.get('none'), await storage.get('none', 7)]).toEqual(['', 7]);
  expect([await storage.get('emptied'), await storage.get('emptied', 7)]).toEqual([undefined, undefined]);
  expect(await storage.get('note', 7)).toBe('');
});

it.each([true, false])('tells when there is no room for a value (on the phone: %s)', async (onPhone) => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(onPhone);
  const storage = await start();
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  expect(await storage.set('userPic', 'data:image/png;base64,AA==')).toBe(false);
});

it('stores no empty secret, which would sign the customer out at the next start', async () => {
  const storage = await start();
  await storage.set('sysuser', 'u1');
  await storage.set('login', 'demo');
  await storage.set('login', '');
  await storage.set('clientInfo', undefined);
  expect(await storage.keys()).toEqual(['sysuser']);
  expect(await (await start()).get('sysuser')).toBe('u1');
});

it('moves secrets out of the plain stores once, and the picture', async () => {
  const local = TestBed.inject(LocalStore);
  await nativeStore.set('login', 'demo');
  await nativeStore.set('sysuser', 'null');
  await nativeStore.set('other', 'stays');
  await local.set('clientInfo', { id: 5 });
  await local.set('userPic', 'data:image/png;base64,AA==');
  const storage = await start();
  expect(storage.ready$.value).toBe(true);
  expect([await storage.get('login'), await storage.get('clientInfo'), await storage.get('userPic')]).toEqual([
    'demo',
    { id: 5 },
    'data:image/png;base64,AA==',
  ]);
  expect([await nativeStore.get('login'), await nativeStore.get('sysuser'), await nativeStore.get('other')]).toEqual([
    undefined,
    'null',
    'stays',
  ]);
  expect(await local.keys()).toEqual([]);

  await nativeStore.set('login', 'late');
  expect(await (await start()).get('login')).toBe('demo');
});

it('keeps a secret in its plain store when the move fails', async () => {
  await nativeStore.set('login', 'demo');
  vi.spyOn(secureStore, 'set').mockRejectedValue(new Error('full'));
  await start();
  expect(await nativeStore.get('login')).toBe('demo');
});

it('knows the customer of an iPhone that hides its flags from the app', async () => {
  const local = TestBed.inject(LocalStore);
  await (await start()).set('login', 'demo');
  await local.set('agreed', true);
  await nativeStore.remove('isInitialized');
  expect(await (await start()).get('login')).toBe('demo');
  // The phone may empty the web view later.
  await local.remove('agreed');
  expect(await (await start()).get('login')).toBe('demo');
});

it('knows the customer of an iPhone that was put away while the app started', async () => {
  await (await start()).set('login', 'demo');
  const { get } = secureStore;
  let isShut = true;
  vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('ios');
  vi.spyOn(secureStore, 'get').mockImplementation((key) => (isShut ? Promise.resolve(null) : get(key)));
  vi.spyOn(appState, 'becomesActive').mockImplementation(async () => !(isShut = false));
  const storage = await start();
  isShut = true;
  setTimeout(() => (isShut = false), 50);
  expect(await storage.getForSure('login')).toBe('demo');
});

describe('a store that fails or stays silent for a moment', () => {
  type Call = 'get' | 'set' | 'remove';
  const fails = () => Promise.reject(new Error('busy'));
  /** All plug-ins run on one thread. */
  const staysSilent = () => {
    vi.mocked(appState.becomesActive).mockReturnValue(new Promise(() => undefined));
    return new Promise<never>(() => undefined);
  };
  /** An iPhone with a shut keychain gives no reason. */
  const isShut = () => Promise.resolve(null);

  let storage: SecureStorageService;

  beforeEach(async () => {
    storage = await start();
    await storage.set('login', 'demo');
    await storage.set('note', 'old');
    vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('ios');
    vi.spyOn(appState, 'becomesActive').mockResolvedValue(true);
    vi.useFakeTimers();
  });

  afterEach(() => void vi.useRealTimers());

  function answer(call: Call, how: () => Promise<never | null>, times: number): void {
    const spy = vi.spyOn(secureStore, call as 'get');
    for (let time = 0; time < times; time++) spy.mockImplementationOnce(how);
  }

  it.each([
    ['fails', fails, 2],
    ['stays silent', staysSilent, 1],
    ['stays silent', staysSilent, 2],
  ])('keeps and gives the value when it %s', async (_, how, times) => {
    answer('set', how, times);
    const written = storage.set('note', 'new');
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await written).toBe(true);
    answer('get', how, times);
    const read = storage.getForSure('note');
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await read).toBe('new');
  });

  it.each([
    ['fails', fails],
    ['stays silent', staysSilent],
  ])('says so when it %s for good', async (_, how) => {
    for (const call of ['get', 'set', 'remove'] as const) vi.spyOn(secureStore, call as 'get').mockImplementation(how);
    const read = storage.getForSure('note').catch(({ errorText }: ApiErrorBody) => errorText);
    const changes = [storage.set('note', 'new'), storage.remove('other')];
    await vi.advanceTimersByTimeAsync(10_000);
    expect([await read, ...(await Promise.all(changes))]).toEqual([
      'Не удалось прочитать данные, сохранённые на телефоне. Попробуйте ещё раз.',
      false,
      false,
    ]);
  });

  it.each([
    ['is lost, though the login can be read', 99, false, 'lost'],
    ['can be read at last', 7, false, 'old'],
    ['cannot be read, nor can the login', 99, true, undefined],
  ])('tells a value that is lost from one that is shut away: it %s', async (_, times, isShut, value) => {
    const { get } = secureStore;
    vi.spyOn(secureStore, 'get').mockImplementation((key) =>
      (key === 'note' && times-- > 0) || isShut ? fails() : get(key),
    );
    const read = storage.getForSure('note', 'lost').catch(() => undefined);
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await read).toBe(value);
  });

  it('takes no value for missing while an iPhone is shut', async () => {
    answer('get', isShut, 3);
    const read = storage.getForSure('note');
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await read).toBe('old');
  });

  it('writes on a shut iPhone once the app is active, however late', async () => {
    const { set } = secureStore;
    let isOpen = false;
    vi.spyOn(secureStore, 'set').mockImplementation((key, value) => (isOpen ? set(key, value) : fails()));
    vi.spyOn(appState, 'becomesActive').mockImplementation(
      () => new Promise((resolve) => setTimeout(() => resolve((isOpen = true)), 60_000)),
    );
    const written = storage.set('note', 'new');
    await vi.advanceTimersByTimeAsync(70_000);
    expect(await written).toBe(true);
  });

  it('signs nobody out who looks at his iPhone a few times in a row', async () => {
    const { get } = secureStore;
    const signedOut = vi.fn();
    let isOpen = false;
    storage.logOutEvent$.subscribe(signedOut);
    vi.spyOn(secureStore, 'get').mockImplementation((key) => (isOpen ? get(key) : isShut()));
    // It is shut again when it is asked next.
    vi.spyOn(appState, 'becomesActive').mockImplementation(async () => {
      setTimeout(() => (isOpen = false), 1000);
      return (isOpen = true);
    });
    appState$.next({ isActive: true, type: 'resume' });
    await vi.advanceTimersByTimeAsync(10_000);
    expect(signedOut).not.toHaveBeenCalled();
  });

  it('never writes an older value over a newer one', async () => {
    answer('set', fails, 1);
    const changes = [storage.set('note', 'older'), storage.set('note', 'newer')];
    await vi.advanceTimersByTimeAsync(10_000);
    expect([await storage.get('note'), ...(await Promise.all(changes))]).toEqual(['newer', false, true]);
  });

  it('signs nobody out for its silence', async () => {
    const signedOut = vi.fn();
    storage.logOutEvent$.subscribe(signedOut);
    answer('get', staysSilent, 99);
    appState$.next({ isActive: true, type: 'resume' });
    await vi.advanceTimersByTimeAsync(60_000);
    expect([signedOut.mock.calls.length, await storage.keys()]).toEqual([0, ['login', 'note']]);
  });
});

describe('a secret that the keystore does not give', () => {
  let failures: number;
  let hidden: boolean;

  beforeEach(async () => {
    const storage = await start();
    for (const key of ['login', 'orders', 'sysuser', 'userPic']) await storage.set(key, 'u1');
    const { get } = secureStore;
    vi.spyOn(secureStore, 'get').mockImplementation((key) =>
      key === 'sysuser' && failures-- > 0 ? Promise.reject(new Error('undecryptable')) : get(key),
    );
    hidden = false;
    vi.spyOn(document, 'hidden', 'get').mockImplementation(() => hidden);
    vi.useFakeTimers();
  });

  afterEach(() => void vi.useRealTimers());

  it.each([
    [1, ['login', 'orders', 'sysuser', 'userPic']],
    [2, ['login', 'orders', 'sysuser', 'userPic']],
    [3, ['orders']],
  ])('%i times is lost with all other secrets after the third; the app starts', async (times, left) => {
    failures = times;
    const starting = start();
    await vi.advanceTimersByTimeAsync(10_000);
    const storage = await starting;
    expect([storage.ready$.value, (await storage.keys()).sort()]).toEqual([true, left]);
  });

  it('signs nobody out while the app is out of view', async () => {
    failures = 0;
    const starting = start();
    await vi.advanceTimersByTimeAsync(100);
    const storage = await starting;
    const signedOut = vi.fn();
    storage.logOutEvent$.subscribe(signedOut);
    [failures, hidden] = [Infinity, true];
    appState$.next({ isActive: true, type: 'resume' });
    await vi.advanceTimersByTimeAsync(60_000);
    expect(signedOut).not.toHaveBeenCalled();
    hidden = false;
    document.dispatchEvent(new Event('visibilitychange'));
    await vi.advanceTimersByTimeAsync(10_000);
    expect([signedOut.mock.calls.length, await storage.keys()]).toEqual([1, ['orders']]);
  });
});

it('an unreadable picture does not wipe the other values', async () => {
  await (await start()).set('login', 'demo');
  await secureStore.set('userPic', 'str_');
  expect(await (await start()).get('login')).toBe('demo');
});

describe('without a screen lock', () => {
  beforeEach(() => {
    vi.spyOn(secureStore, 'open').mockRejectedValue(new Error(deviceNotSecure));
  });

  it('asks for one, again when the alert was closed by something else, and goes on when there is one', async () => {
    const settings = vi.spyOn(secureStore, 'openSecuritySettings').mockResolvedValue();
    const storage = await start();
    expect([alerts.length, storage.ready$.value]).toEqual([1, false]);
    alerts[0].answer('closed-by-app');
    await settled();
    vi.mocked(secureStore.open).mockResolvedValue();
    alerts[1].answer('yes');
    await settled();
    expect([alerts.length, settings.mock.calls.length, storage.ready$.value]).toEqual([2, 1, true]);
  });

  it('asks again where the app cannot close itself, and wipes the plain stores once after three refusals', async () => {
    await nativeStore.set('login', 'demo');
    vi.spyOn(AppHelper, 'ExitApp').mockResolvedValue(false);
    await start();
    for (const refusal of [0, 1, 2]) {
      expect(await nativeStore.get('login')).toBe('demo');
      alerts[refusal].answer('no');
      await settled();
    }
    expect([alerts.length, await nativeStore.get('retries')]).toEqual([4, 3]);
    await start();
    expect(await nativeStore.get('login')).toBeUndefined();
    await nativeStore.set('login', 'new');
    await start();
    expect(await nativeStore.get('login')).toBe('new');
  });
});

it('goes on when the store fails to open for a moment', async () => {
  const busy = new Error('busy');
  vi.spyOn(secureStore, 'open').mockRejectedValueOnce(busy).mockRejectedValueOnce(busy);
  const storage = await start();
  expect([storage.ready$.value, alerts]).toEqual([true, []]);
});

it.each([
  ['never takes values', () => vi.spyOn(secureStore, 'isReady').mockResolvedValue(false)],
  ['never opens', () => vi.spyOn(secureStore, 'open').mockRejectedValue(new Error('broken'))],
])('says so when the store %s, and leaves no empty page', async (_, fail) => {
  fail();
  const storage = await start();
  expect([alerts[0].message, storage.ready$.value]).toEqual([
    'Ошибка при инициализации безопасного режима сохранения данных. Работа с приложением невозможна.',
    false,
  ]);
});

it.each([
  ['the screen lock is gone', () => vi.spyOn(secureStore, 'isDeviceSecure').mockResolvedValue(false)],
  ['it was gone for a while, and an iPhone has deleted the keys', () => secureStore.clear()],
])('signs the customer out when %s, and not before that is sure', async (_, lose) => {
  const storage = await start();
  const signedOut = vi.fn();
  storage.logOutEvent$.subscribe(signedOut);
  const comeBack = async () => {
    appState$.next({ isActive: true, type: 'resume' });
    await settled();
  };
  await storage.set('login', 'demo');
  await comeBack();
  await lose();
  await comeBack();
  expect(signedOut).not.toHaveBeenCalled();
  await vi.waitFor(() => expect(signedOut).toHaveBeenCalledOnce(), { timeout: 10_000 });
});

it.each([true, false])('forgets the customer in every store at the log-out; his picture too: %s', async (picture) => {
  const storage = await start();
  const stores = [nativeStore, TestBed.inject(LocalStore)];
  for (const store of stores) for (const key of ['login', 'userPic', 'settings']) await store.set(key, 'x');
  for (const key of ['login', 'userPic', 'sessionid']) await storage.set(key, 'x');
  await storage.clearStoragesForLogOut(picture);
  const left = picture ? [] : ['userPic'];
  for (const store of stores) {
    const keys = (await store.keys()).filter((key) => ['login', 'userPic', 'settings'].includes(key));
    expect(keys.sort()).toEqual(['settings', ...left]);
  }
  expect(await storage.keys()).toEqual(left);
});
