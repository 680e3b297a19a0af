import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { biometricsInBrowser } from '@app/platform/biometrics';
import { device } from '@app/platform/device';
import { environment } from '@env';
import { ApiErrorsService } from '../api/api-errors.service';
import { LocalStore } from '../storage/local-store.service';
import { SecureStorageService } from '../storage/secure-storage.service';
import { SettingsService } from '../storage/settings.service';
import { AuthService } from './auth.service';
import { FingerprintService } from './fingerprint.service';

let auth: AuthService;
let storage: SecureStorageService;

beforeEach(() => {
  localStorage.clear();
  auth = TestBed.inject(AuthService);
  storage = TestBed.inject(SecureStorageService);
});

afterEach(() => vi.restoreAllMocks());

describe('authorization data', () => {
  it('are read once, and anew after each change of who the customer is', async () => {
    const read = vi.spyOn(storage, 'getForSure');
    await auth.setPrimaryAuthorizationData('ivan@mail.ru', 'Secret1');
    expect(await Promise.all([auth.getAuthorizationData(), auth.getAuthorizationData()])).toEqual(
      Array(2).fill({
        userIdentifier: 'ivan%40mail.ru',
        userPassword: 'Secret1',
        usePin: false,
        useSysuser: false,
        uuid: await device.uniqueId(),
      }),
    );
    expect(read).toHaveBeenCalledTimes(5);

    await auth.keepRegistration('u 1', '1234');
    expect(await auth.getAuthorizationData()).toMatchObject({
      userIdentifier: 'u%201',
      userPassword: '1234',
      usePin: true,
      useSysuser: true,
    });
  });

  it('are never made up when the store can not be read', async () => {
    await auth.setPrimaryAuthorizationData('ivan', 'Secret1');
    await auth.keepRegistration('u1', '1234');
    const { get } = LocalStore.prototype;
    const read = vi.spyOn(LocalStore.prototype, 'get').mockImplementation(function (this: LocalStore, key) {
      return key === 'sysuser' ? Promise.reject(new Error('busy')) : get.call(this, key);
    });
    await expect(auth.canEnterPin()).rejects.toMatchObject({ errorText: expect.any(String) as string });
    read.mockRestore();
    expect(await auth.getAuthorizationData()).toMatchObject({ userIdentifier: 'u1', usePin: true });
  });

  it('go on with the password when the phone could not keep the PIN', async () => {
    await auth.setPrimaryAuthorizationData('ivan', 'Secret1');
    vi.spyOn(auth, 'setUsePin').mockResolvedValue(false);
    await auth.keepRegistration('u1', '1234');
    expect(await auth.getAuthorizationData()).toMatchObject({
      userIdentifier: 'ivan',
      userPassword: 'Secret1',
      usePin: false,
    });
  });

  it('name who has signed in, also when the phone could not forget the customer before him', async () => {
    await auth.setPrimaryAuthorizationData('ivan', 'Secret1');
    await auth.keepRegistration('u1', '1234');
    const remove = vi.spyOn(storage, 'remove').mockResolvedValue(false);
    await auth.clearAuthInfo();
    remove.mockRestore();
    await auth.setPrimaryAuthorizationData('anna', 'Secret2');
    expect(await auth.getAuthorizationData()).toMatchObject({ userIdentifier: 'anna', useSysuser: false });
    expect(await auth.canEnterPin()).toMatchObject({ canEnterPin: false });
  });

  it('are not cached from before a write that was under way', async () => {
    const writing = auth.setPrimaryAuthorizationData('ivan', 'Secret1');
    const early = auth.getAuthorizationData();
    await Promise.all([writing, early]);
    expect((await auth.getAuthorizationData()).userIdentifier).toBe('ivan');
  });

  it('let the customer enter a PIN only when he has registered one', async () => {
    await auth.setPrimaryAuthorizationData('ivan', 'Secret1');
    expect(await auth.canEnterPin()).toEqual({ canEnterPin: false, useFingerprint: false });
    await auth.setUsePin();
    expect(await auth.canEnterPin()).toEqual({ canEnterPin: true, useFingerprint: false });
  });
});

describe('signing out', () => {
  beforeEach(async () => {
    await auth.setPrimaryAuthorizationData('ivan', 'Secret1');
    await auth.keepRegistration('u1', '1234');
    auth.setPin('1234');
    await auth.setEnableFingerprint(true);
    for (const key of ['sessionid', 'userPic', 'p']) await storage.set(key, 'x');
  });

  it('removes the identity, the PIN and biometric sign-in, and is announced', async () => {
    const cleared = vi.fn(() => expect(auth.checkUserLogon()).toBe(false));
    auth.clearInfo.subscribe(cleared);
    await auth.clearAuthInfo();
    expect(cleared).toHaveBeenCalledOnce();
    expect((await storage.keys()).filter((key) => key !== 'settings').sort()).toEqual(['sessionid', 'userPic']);
    expect(await auth.canEnterPin()).toEqual({ canEnterPin: false, useFingerprint: false });
    expect((await auth.getAuthorizationData()).userPassword).toBe('');
  });

  it.each([
    [false, ['userPic']],
    [true, []],
  ])('clears the stores; the picture too: %s', async (picture, left) => {
    await auth.clearAuthInfo(true, picture);
    expect((await storage.keys()).filter((key) => key !== 'settings')).toEqual(left);
  });

  it('is forced when the secure store has lost its data: the login page opens, then the store restarts', async () => {
    const steps: string[] = [];
    auth.clearInfo.subscribe(() => steps.push('cleared'));
    TestBed.inject(ApiErrorsService).goToLoginPage.subscribe(() => steps.push('login'));
    storage.sStorageReInitEvent$.subscribe(() => steps.push('store'));
    storage.logOutEvent$.next();
    await vi.waitFor(() => expect(steps).toEqual(['cleared', 'login', 'store']));
  });
});

describe('biometric sign-in', () => {
  const finger = () => TestBed.inject(FingerprintService);
  const enrol = (fingers: Partial<typeof biometricsInBrowser>) => Object.assign(biometricsInBrowser, fingers);

  beforeEach(() => enrol({ available: true, changed: false, passes: true, hasKey: true }));

  it('keeps the PIN before it counts as switched on, and never an empty one', async () => {
    const isOn = () => TestBed.inject(SettingsService).getSetting('enableFingerprint');
    expect([await auth.setEnableFingerprint(true), await isOn()]).toEqual([false, undefined]);
    enrol({ passes: false });
    expect([await auth.setEnableFingerprint(true, '1234'), await isOn()]).toEqual([false, undefined]);
    enrol({ passes: true });
    expect([await auth.setEnableFingerprint(true, '1234'), await isOn()]).toEqual([true, true]);
    expect(await finger().readPin()).toEqual({ pin: '1234' });
    expect(await finger().replacePin('4321')).toBe(true);
    enrol({ busy: true });
    expect(await finger().readPin()).toEqual({ pin: '4321' });
    await auth.setEnableFingerprint(false);
    expect([await finger().readPin(), await isOn()]).toEqual([{ failed: 'missing' }, false]);
  });

  it('goes off also on a phone that has no room to write it down', async () => {
    await auth.setEnableFingerprint(true, '1234');
    vi.spyOn(LocalStore.prototype, 'set').mockRejectedValue(new Error('QuotaExceededError'));
    expect(await auth.setEnableFingerprint(false)).toBe(true);
    expect(await finger().readPin()).toEqual({ failed: 'missing' });
  });

  it.each([
    ['not recognised', { passes: false }, 'refused'],
    ['enrolled later', { changed: true }, 'changed'],
    ['enrolled later, which has cost the key', { hasKey: false }, 'changed'],
    ['gone from the phone', { available: false }, 'refused'],
  ])('opens no PIN to a finger that is %s, and keeps no other under it', async (_, fingers, failed) => {
    await auth.setEnableFingerprint(true, '1234');
    enrol(fingers);
    expect(await finger().readPin()).toEqual({ failed });
    expect(await finger().replacePin('4321')).toBe(false);
  });
});

describe('the device id', () => {
  const refused = new Error('READ_PHONE_STATE is not granted');

  /** The app is opened again, with or without the right to read the phone. */
  const restart = async (permanentId?: string): Promise<string> => {
    TestBed.resetTestingModule();
    auth = TestBed.inject(AuthService);
    vi.spyOn(device, 'uuid').mockResolvedValue('uuid-1');
    const ask = vi.spyOn(device, 'uniqueId');
    if (permanentId) ask.mockResolvedValue(permanentId);
    else ask.mockRejectedValue(refused);
    return auth.getDeviceId();
  };

  it('stays the one under which the PIN was registered, until the sign-out', async () => {
    expect(await restart()).toBe('uuid-1');
    expect(await restart('id-1')).toBe('id-1');
    await restart();
    await auth.keepRegistration('u1', '123456');
    expect([await restart('id-1'), await auth.getPinLength()]).toEqual(['uuid-1', 6]);
    await auth.clearAuthInfo();
    expect([await auth.getDeviceId(), await auth.getPinLength()]).toEqual(['id-1', undefined]);
  });

  it('of a PIN that an earlier version has registered is kept from the first start on', async () => {
    await storage.set('usePin', true);
    await TestBed.inject(SettingsService).setSetting('pinLength', 5);
    expect([await restart(), await restart('id-1'), await auth.getPinLength()]).toEqual(['uuid-1', 'uuid-1', 5]);
  });

  it('is asked for again while the permission is missing, then read once for all callers', async () => {
    const ask = vi.spyOn(device, 'uniqueId').mockRejectedValueOnce(refused).mockResolvedValue('id-1');
    expect(await Promise.all([auth.getDeviceId(), auth.getDeviceId()])).toEqual(['id-1', 'id-1']);
    expect(ask).toHaveBeenCalledTimes(2);
  });

  it.each([
    ['uuid-1', 'uuid-1'],
    ['', environment.fallbackDeviceId],
  ])('falls back to the uuid %j', async (uuid, id) => {
    const ask = vi.spyOn(device, 'uniqueId').mockRejectedValue(refused);
    vi.spyOn(device, 'uuid').mockResolvedValue(uuid);
    expect(await auth.getDeviceId()).toBe(id);
    expect(ask.mock.calls.length).toBeLessThan(10);
  });
});
