import { App } from '@capacitor/app';
import { first, merge } from 'rxjs';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { appState } from './app-state';
import { biometricsInBrowser } from './biometrics';
import { openOutside } from './browser';
import { cardScanner } from './card-scanner';
import { contactsInBrowser } from './contacts';
import { deepLinks$ } from './deep-links';
import { keyboard } from './keyboard';
import { nativeStore } from './native-store';
import { network } from './network';
import { playPhone } from './phone';
import { push } from './push';
import { pushStore } from './push-store';
import { qrScanner } from './qr-scanner';
import { sight } from './scanners.browser';
import { incomingSms$, smsInBrowser } from './sms';

const settled = () => new Promise((resolve) => setTimeout(resolve, 20));
const messages: { text: string }[] = [];

beforeAll(async () => {
  const answer = { ok: true, json: () => Promise.resolve(messages) } as Response;
  vi.spyOn(window, 'fetch').mockResolvedValue(answer);
  vi.spyOn(window, 'open').mockReturnValue(null);
  await playPhone();
  // The plug-ins' browser implementations are loaded at the first call.
  await Promise.all([App.getState(), network.isOnline(), push.getToken(), push.getAllPushHistory()]);
});

// The stand-ins are shared with the spec files that run after this one.
afterAll(() => {
  vi.restoreAllMocks();
  biometricsInBrowser.available = false;
  contactsInBrowser.list = [];
  pushStore.samples = [];
  sight.camera = false;
  smsInBrowser.source = undefined;
  localStorage.clear();
  sessionStorage.clear();
});

/** What an observable reports while something happens. */
async function reported<T>(
  events$: { subscribe(next: (event: T) => void): { unsubscribe(): void } },
  play: () => void,
) {
  const seen: T[] = [];
  const watch = events$.subscribe((event) => seen.push(event));
  await settled();
  play();
  await settled();
  watch.unsubscribe();
  return seen;
}

const phone = () => window.phone!;

it('goes out of view and comes back', async () => {
  const states$ = merge(appState.pause$, appState.resume$);
  expect(await reported(states$, () => (phone().pause(), phone().resume()))).toHaveLength(2);
  expect(document.hidden).toBe(false);
});

it('loses the network, for requests too', async () => {
  expect(await reported(network.changes$, () => phone().offline())).toEqual([false]);
  expect(await network.isOnline()).toBe(false);
  await expect(fetch('/api')).rejects.toThrow();
  expect(await reported(network.changes$, () => phone().online())).toEqual([false, true]);
  expect((await fetch('/api')).ok).toBe(true);
});

it('opens links into the app and notes those that leave it', async () => {
  const links = await reported(deepLinks$, () => phone().openLink('bank190000000458://sbpay/tokenIntent/7'));
  expect(links).toMatchObject([{ host: 'sbpay', path: '/tokenIntent/7' }]);
  await openOutside('https://bank.example');
  expect(phone().opened).toEqual(['https://bank.example/']);
});

it('receives pushes, keeps them and has them opened', async () => {
  const payload = { event_id: 'e1', title: 'Сообщение из чата' };
  const arrived = await reported(merge(push.delivered$, push.opened$), () => phone().push(payload));
  expect(arrived).toMatchObject([payload, payload]);
  expect(await reported(push.opened$, () => phone().push({ title: 'Акция' }, false))).toEqual([]);
  const [unread] = (await push.getPushNotReaded()).slice(-2);
  await push.updatePushHistory([{ ...unread, readed: 1 }]);
  expect(await push.getPushById('e1')).toMatchObject({ readed: 1, caption: 'Сообщение из чата' });

  // The phone's own list still holds what has been deleted here.
  await push.deletePushHistoryById(['e1']);
  await pushStore.add({ event_id: 'e1' });
  await Promise.all(['e2', 'e3'].map((event_id) => pushStore.add({ event_id })));
  const dates = (await push.getAllPushHistory()).map(({ id, date }) => (id === 'e1' ? 0 : date));
  expect(new Set(dates).size).toBe(dates.length);
  expect(dates).not.toContain(0);
  // The phone's clock was ahead, and is right again.
  vi.spyOn(Date, 'now').mockReturnValueOnce(Date.now() + 60_000);
  await pushStore.add({ event_id: 'e4' });
  await pushStore.add({ event_id: 'e5' });
  expect((await push.getPushById('e5')).date).toBeLessThan(Date.now() + 1000);
  const write = vi.spyOn(nativeStore, 'set');
  await pushStore.add({ event_id: 'e2' });
  expect(write).not.toHaveBeenCalled();
});

it('takes in no push again that has made room for newer ones', async () => {
  for (let n = 0; n <= 500; n++) await pushStore.add({ event_id: `n${n}` });
  await pushStore.add({ event_id: 'n0' });
  expect((await push.getAllPushHistory()).at(-1)!.id).toBe('n500');
});

it("delivers SMS only while they are awaited: the bank's newest, and simulated ones", async () => {
  expect(await reported(incomingSms$, () => phone().sms('Код 1234'))).toEqual(['Код 1234']);
  vi.useFakeTimers();
  const seen: string[] = [];
  messages.push({ text: 'Код 1111' }, { text: 'Код 2222' });
  const watch = incomingSms$.subscribe((text) => seen.push(text));
  await vi.advanceTimersByTimeAsync(3000);
  watch.unsubscribe();
  await vi.advanceTimersByTimeAsync(10);
  messages.push({ text: 'Код 3333' });
  await vi.advanceTimersByTimeAsync(3000);
  expect(seen).toEqual(['Код 2222']);

  // The bank was started anew.
  messages.splice(0, messages.length, { text: 'Код 4444' });
  incomingSms$.pipe(first()).subscribe((text) => seen.push(text));
  await vi.advanceTimersByTimeAsync(3000);
  vi.useRealTimers();
  expect(seen).toEqual(['Код 2222', 'Код 4444']);
});

it('scans what is held before the camera', async () => {
  const early = qrScanner.scan();
  await vi.waitFor(() => expect(sight.waiting).toBeDefined());
  phone().scan('https://qr.example/AS1');
  expect(await early).toBe('https://qr.example/AS1');
  expect(document.getElementById('qr-code')).toBeNull();

  const closed = qrScanner.scan();
  await vi.waitFor(() => expect(sight.waiting).toBeDefined());
  document.getElementById('closeQr')!.click();
  await expect(closed).rejects.toThrow('cancelled');

  phone().scan('2200 7001 0000 0012 03/28');
  expect(await cardScanner.scan()).toEqual({ cardNumber: '2200700100000012', expiryMonth: 3, expiryYear: 2028 });
});

it('announces the keyboard where the phone does not', async () => {
  const seen: string[] = [];
  for (const name of ['keyboardWillShow', 'keyboardWillHide']) window.addEventListener(name, () => seen.push(name));
  keyboard.announce();
  document.body.innerHTML = '<input id="a"><textarea id="b"></textarea><input type="checkbox" id="c">';
  const expectSeen = async (event: string) => {
    await vi.waitFor(() => expect(seen).toEqual([event]));
    seen.length = 0;
  };
  for (const [id, event] of Object.entries({ a: 'Show', b: 'Show', c: 'Hide' })) {
    document.getElementById(id)!.focus();
    await expectSeen(`keyboardWill${event}`);
  }
  document.getElementById('a')!.focus();
  await expectSeen('keyboardWillShow');
  await keyboard.hide();
  await expectSeen('keyboardWillHide');
});
