import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import type { AuthorizationData } from '../api/api.types';
import { deviceIsNotRegistered } from '../api/silent-errors';
import { SecureStorageService } from '../storage/secure-storage.service';
import { AuthService } from './auth.service';
import { PinChange } from './pin-change.service';

const wrongPin = { errorCode: 1010 };

let auth: AuthService;
let change: PinChange;
let sent: AuthorizationData;
const send = vi.fn((identity: AuthorizationData) => Promise.resolve(identity.userPassword));

beforeEach(async () => {
  localStorage.clear();
  send.mockClear();
  auth = TestBed.inject(AuthService);
  change = TestBed.inject(PinChange);
  await auth.setPrimaryAuthorizationData('anna', 'Secret1');
  await auth.keepRegistration('u1', '1111');
  sent = await auth.getAuthorizationData();
});

it('a phone that the bank does not know stays unknown unless its PIN was being changed', async () => {
  await expect(change.repeat(sent, send)).rejects.toBe(deviceIsNotRegistered);
  await change.begin('222222');
  await change.end();
  await expect(change.repeat(sent, send)).rejects.toBe(deviceIsNotRegistered);
  expect(send).not.toHaveBeenCalled();
});

it('after a lost change the customer goes on by his login and the new PIN', async () => {
  await change.begin('222222');
  expect(await change.repeat(sent, send)).toBe('222222');
  const now = { userIdentifier: 'anna', useSysuser: false, usePin: true, userPassword: '222222' };
  expect([await auth.getAuthorizationData(), await auth.getPinLength()]).toMatchObject([now, 6]);
  // A request that was sent before goes the same way.
  await change.repeat(sent, send);
  expect(send).toHaveBeenLastCalledWith(expect.objectContaining(now));
});

it('at the PIN page only the PIN that was typed opens the app', async () => {
  await change.begin('222222');
  send.mockRejectedValueOnce(wrongPin);
  await expect(change.repeat({ ...sent, userPassword: '3333', isLogin: true }, send)).rejects.toBe(wrongPin);
  expect(send).toHaveBeenCalledWith(expect.objectContaining({ userIdentifier: 'anna', userPassword: '3333' }));
  expect((await auth.getAuthorizationData()).userIdentifier).toBe('u1');
});

it('the customer is found again until the phone has written down what he goes by', async () => {
  const storage = TestBed.inject(SecureStorageService);
  await change.begin('222222');
  auth.userPassword$.next('');
  vi.spyOn(storage, 'remove').mockResolvedValueOnce(false);
  await change.repeat({ ...sent, userPassword: '222222', isLogin: true }, send);
  await change.settle();
  auth.setPin('222222');
  expect((await auth.getAuthorizationData()).userIdentifier).toBe('u1');
  expect(await change.repeat(await auth.getAuthorizationData(), send)).toBe('222222');
  expect((await auth.getAuthorizationData()).userIdentifier).toBe('anna');
});

it('no change begins on a phone that writes nothing down', async () => {
  vi.spyOn(TestBed.inject(SecureStorageService), 'set').mockResolvedValue(false);
  await expect(change.begin('222222')).rejects.toMatchObject({ errorText: expect.any(String) as string });
});

it('when the bank takes neither PIN, the phone is unknown', async () => {
  await change.begin('222222');
  send.mockRejectedValueOnce(wrongPin);
  await expect(change.repeat(sent, send)).rejects.toBe(deviceIsNotRegistered);
});
