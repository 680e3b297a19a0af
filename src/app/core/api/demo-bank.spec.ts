import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { AuthService } from '../auth/auth.service';
import { ConfirmService } from '../confirm/confirm.service';
import type { ConfirmSettings } from '../confirm/confirm.types';
import { SecureStorageService } from '../storage/secure-storage.service';
import { hexDigest, withSalt } from '../utils/digests';
import { ApiUrlService } from './api-url.service';
import type { ApiErrorBody, AuthorizationData, HttpMethod } from './api.types';
import { DigestService } from './digest.service';

interface RunningBank {
  readonly url: string;
  close(): Promise<void>;
}

/** The real demo bank, which checks signatures with an implementation of its own. */
async function startBank(): Promise<RunningBank> {
  const { process } = globalThis as unknown as { process: { cwd(): string } };
  const server = `${process.cwd()}/demo-bank/core/server.ts`;
  return ((await import(/* @vite-ignore */ server)) as { startBank: () => Promise<RunningBank> }).startBank();
}

const anna: AuthorizationData = { userIdentifier: 'demo', userPassword: 'Demo2026!', uuid: 'phone-1' };

describe('the demo bank', () => {
  let bank: RunningBank;
  let digest: DigestService;
  const ask = <T>(method: HttpMethod, path: string, who = anna, body?: object): Promise<T> =>
    digest.request(method, path, who, body) as Promise<T>;

  // Its many files load slowly while everything else is being tested.
  beforeAll(async () => (bank = await startBank()), 60_000);
  afterAll(() => bank.close());
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        {
          provide: AuthService,
          useValue: {
            getDeviceId: () => Promise.resolve('phone-1'),
            getAuthorizationData: () => Promise.resolve(anna),
          },
        },
        { provide: SecureStorageService, useValue: {} },
        { provide: ApiUrlService, useValue: { apiUrl$: new BehaviorSubject(`${bank.url}/api`) } },
      ],
    });
    digest = TestBed.inject(DigestService);
    digest.setApiUrl(`${bank.url}/api`);
  });

  it('accepts a signature by password, and refuses a wrong one', async () => {
    digest.sessionData = 's-1';
    expect(await ask('get', 'rest/personal/client_info')).toHaveProperty('surname');
    const search = "rest/personal/system/property?resource=SERVICES/FL&x=O'Neil%20%D0%AF";
    expect(await ask('get', search)).toHaveProperty('PAY/SELF_FREE');

    digest.resetErrorResponse();
    const refused = ask('get', 'rest/personal/client_info', { ...anna, userPassword: 'wrong' });
    await expect(refused).rejects.toMatchObject({ errorCode: 1010 });
  });

  it('registers a phone by a hashed code, accepts its PIN, and forgets the phone after three wrong PINs', async () => {
    const door = (path: string, body?: string): Promise<Response> =>
      fetch(`${bank.url}/demo/${path}`, body ? { method: 'POST', body } : {});
    await door('settings', '{"confirmation":"NOTIFY_GOST"}');
    const { salt } = await ask<{ salt: string }>('get', 'rest/personal/pin/request_parameters?device_id=phone-1');
    const hash = hexDigest('md5', withSalt('7391', salt));
    const { confirmData, docId } = await ask<{ confirmData: ConfirmSettings; docId: string }>(
      'put',
      `rest/personal/pin/register/v2?device_id=phone-1&salted_pin=${hash}`,
    );
    const [{ code }] = (await (await door('sms')).json()) as { code: string }[];
    const result = await TestBed.inject(ConfirmService).prepareCodeByType(confirmData, docId, 'doc_free_format', code);
    const { sysuser } = await ask<{ sysuser: string }>('put', 'rest/personal/pin/confirm/v3', anna, {
      ...{ deviceId: 'phone-1', type: 'NOTIFY_GOST', docId, result },
    });
    const byPin = { ...anna, userIdentifier: sysuser, useSysuser: true, usePin: true, isLogin: true };
    const signIn = (userPassword: string): Promise<unknown> => {
      digest.resetErrorResponse();
      return ask('get', 'rest/personal/client_info', { ...byPin, userPassword });
    };

    expect(await signIn('7391')).toHaveProperty('surname');
    const outcomes: unknown[] = [];
    for (const pin of ['1111', '2222', '3333', '7391']) outcomes.push(await signIn(pin).catch((error) => error));
    const wrong = expect.objectContaining<ApiErrorBody>({ errorCode: 1010 });
    expect(outcomes).toEqual([wrong, wrong, 'deviceIsNotRegistered', 'deviceIsNotRegistered']);
  });
});
