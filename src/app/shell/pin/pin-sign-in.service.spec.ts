import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { DigestService } from '@app/core/api/digest.service';
import { SslService } from '@app/core/api/ssl.service';
import { AuthService } from '@app/core/auth/auth.service';
import { PinChange } from '@app/core/auth/pin-change.service';
import { pinnedHttp } from '@app/platform/pinned-http';
import { InactivityLock } from '../inactivity-lock.service';
import { PinSignIn } from './pin-sign-in.service';

it('uses a challenge of the bank for a minute, also when the phone slept meanwhile', async () => {
  const clearCookies = vi.spyOn(pinnedHttp, 'clearCookies');
  const digest = {
    loginWithPass: false,
    getSessionData: async () => '',
    setSessionData: async () => undefined,
    resetErrorResponse: () => undefined,
    askForChallenge: vi.fn(async () => undefined),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: DigestService, useValue: digest },
      {
        provide: AuthService,
        useValue: { getAuthorizationData: async () => ({}), getUserPassword: async () => 'Demo2026!' },
      },
      ...[ApiService, InactivityLock, PinChange, SslService].map((provide) => ({ provide, useValue: {} })),
    ],
  });
  const signIn = TestBed.inject(PinSignIn);
  await signIn.begin();
  await signIn.begin();
  expect(digest.askForChallenge).toHaveBeenCalledTimes(1);
  expect(clearCookies).toHaveBeenCalledTimes(1);
  digest.loginWithPass = true;
  // The page's running time stands still while the phone sleeps.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 61_000);
  await signIn.begin();
  expect(digest.askForChallenge).toHaveBeenCalledTimes(2);
  // The session that began with the password goes on.
  expect(clearCookies).toHaveBeenCalledTimes(1);
});
