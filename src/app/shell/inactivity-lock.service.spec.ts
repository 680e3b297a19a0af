import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { customerLeft } from '@app/core/api/silent-errors';
import { AuthService } from '@app/core/auth/auth.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { RequestForCashLoanService } from '@app/new-products/request-for-cash-loan.service';
import { SettingsService } from '@app/core/storage/settings.service';
import { appState } from '@app/platform/app-state';
import { screenReader } from '@app/platform/screen-reader';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { InactivityLock } from './inactivity-lock.service';

const minute = 60_000;
const updateNotificationState = vi.fn();
const root = vi.fn(async () => true);
const watchLock = vi.fn();
let page: string;
let auth: AuthService;
let lock: InactivityLock;

beforeEach(() => {
  page = 'home';
  root.mockClear();
  updateNotificationState.mockClear();
  const navigation = { current: () => page, hold: () => () => undefined, root, watchLock };
  TestBed.configureTestingModule({
    providers: [
      { provide: NavigationService, useValue: navigation },
      { provide: RequestForCashLoanService, useValue: { updateNotificationState } },
      { provide: LoaderControlService, useValue: { enableLoader: vi.fn() } },
    ],
  });
  auth = TestBed.inject(AuthService);
  // Whoever waits for the secure store waits for ever.
  vi.spyOn(auth, 'canEnterPin').mockReturnValue(new Promise(() => undefined));
  vi.spyOn(TestBed.inject(SettingsService), 'getSetting').mockResolvedValue(true);
  auth.setPin('2749');
});
// Each lock ends with the notice, whose service is loaded then.
afterEach(() => vi.waitFor(() => expect(updateNotificationState).toHaveBeenCalledTimes(root.mock.calls.length)));

it('leaves no secret of the customer behind', async () => {
  await TestBed.inject(InactivityLock).reAuthenticate();
  expect(root).toHaveBeenCalledWith('pin', { fingerprint: true }, { force: true });
  expect([auth.checkUserLogon(), auth.userPassword$.value]).toEqual([false, '']);
  await vi.waitFor(() => expect(updateNotificationState).toHaveBeenCalledWith(false));
});

it.each([
  ['asks for the PIN when the store cannot be read', () => Promise.reject(new Error('Keystore')), 'pin'],
  ['signs out who has no PIN', async () => ({ canEnterPin: false, useFingerprint: false }), 'login'],
])('of those who came by password %s', async (_, answer, opened) => {
  vi.mocked(auth.canEnterPin).mockImplementation(answer);
  auth.setUserIsLoggedIn(false);
  page = 'pin';
  await TestBed.inject(InactivityLock).reAuthenticate();
  expect(root.mock.lastCall).toContain(opened);
  expect(auth.checkUserLogon()).toBe(false);
});

describe('by the clock', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    lock = TestBed.inject(InactivityLock);
    lock.setTimer();
  });
  afterEach(() => vi.useRealTimers());

  it.each([
    ['five minutes', 301_000, 0],
    ['a clock that was set back', 1000, -minute],
    ['five minutes, also when the phone has corrected its clock', 301_000, -4000],
  ])('locks after %s', async (_, time, change) => {
    vi.setSystemTime(Date.now() + change);
    await vi.advanceTimersByTimeAsync(time);
    expect(root).toHaveBeenCalledOnce();
  });

  it.each([
    [
      'dictated text for a touch: an iPhone tells of no key',
      new InputEvent('beforeinput', { inputType: 'insertText', bubbles: true }),
    ],
    ['what TalkBack taps for a touch: nothing else of it reaches the app', new MouseEvent('click', { bubbles: true })],
  ])('takes %s', async (_, event) => {
    await vi.advanceTimersByTimeAsync(4 * minute);
    document.body.dispatchEvent(event);
    await vi.advanceTimersByTimeAsync(4 * minute);
    expect(root).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(minute);
    expect(root).toHaveBeenCalledOnce();
  });

  const writeInFrame = () => {
    page = 'chat';
    const frame = document.createElement('iframe');
    document.body.append(frame);
    frame.focus();
    return () => frame.remove();
  };
  const visitProvider = () => {
    appState.underWebPage$.next(true);
    return () => appState.underWebPage$.next(false);
  };
  const listen = () => {
    const spy = vi.spyOn(screenReader, 'isOn').mockResolvedValue(true);
    return () => spy.mockRestore();
  };

  it('falls behind the first page when the app went out of view while that came in', async () => {
    const end = listen();
    await vi.advanceTimersByTimeAsync(minute);
    page = 'pin';
    vi.setSystemTime(Date.now() + 6 * minute);
    document.dispatchEvent(new Event('pointerup'));
    await vi.advanceTimersByTimeAsync(1000);
    expect(root).not.toHaveBeenCalled();
    page = 'home';
    await vi.advanceTimersByTimeAsync(1000);
    expect(root).toHaveBeenCalledOnce();
    end();
  });

  it.each([
    ["writes in the chat's frame", writeInFrame],
    ['is on a page that lies over the app', visitProvider],
    ['has the app read to him', listen],
  ])('leaves who %s alone for a quarter of an hour', async (_, begin) => {
    const end = begin();
    await vi.advanceTimersByTimeAsync(14 * minute);
    expect(root).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(minute);
    expect(root).toHaveBeenCalledOnce();
    end();
  });

  it('gives who comes back from such a page the time to read what has become of his order', async () => {
    const close = visitProvider();
    await vi.advanceTimersByTimeAsync(14 * minute);
    close();
    await vi.advanceTimersByTimeAsync(4 * minute);
    expect(root).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(minute);
    expect(root).toHaveBeenCalledOnce();
  });

  it('lets nobody in by an answer that comes after it', async () => {
    const enter = () => lock.unlessGivenUp(new Promise(() => undefined)).catch((error: unknown) => error);
    const inWindow = enter();
    await vi.advanceTimersByTimeAsync(5 * minute);
    expect(await inWindow).toBe(customerLeft);
    expect(auth.checkUserLogon()).toBe(false);

    page = 'pin';
    const entry = enter();
    await vi.advanceTimersByTimeAsync(5 * minute);
    expect(await entry).toBe(customerLeft);
    expect(root).toHaveBeenCalledOnce();

    // The bank has taken his password: whoever holds the phone could choose a PIN.
    auth.userPassword$.next('Demo2026!');
    vi.mocked(auth.canEnterPin).mockResolvedValue({ canEnterPin: false, useFingerprint: false });
    await vi.advanceTimersByTimeAsync(5 * minute);
    expect(root.mock.lastCall).toContain('login');
  });
});
