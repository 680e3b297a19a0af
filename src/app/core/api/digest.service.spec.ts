import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { AuthService } from '../auth/auth.service';
import { CustomerSession } from '../customer/customer-session';
import { SecureStorageService } from '../storage/secure-storage.service';
import { hexDigest } from '../utils/digests';
import type { AuthorizationData, HttpAnswer, HttpMethod } from './api.types';
import { readChallenge } from './digest-challenge';
import { DigestService } from './digest.service';
import { unreadable } from './http-adapter';
import { HttpService } from './http.service';
import { customerLeft, deviceIsNotRegistered } from './silent-errors';

const challenge = 'SP Digest realm="bank", nonce="n1", qop="auth"';
const answer = (status: number, body?: unknown, authenticate?: string): HttpAnswer => ({
  status,
  body,
  header: (name) => (name.toLowerCase() === 'www-authenticate' ? (authenticate ?? null) : null),
});
const done = answer(200, { id: '7' });
const challenged = answer(401, null, challenge);
const refusedPin = answer(401, { errorCode: 1010 }, 'SPIN Digest realm="bank", nonce="n2", qop="auth"');
const unknownDevice = answer(401, null, 'SPIN Digest realm="bank", nonce="n", deviceIsNotRegistered="true"');
const noAnswer = answer(0);

const anna: AuthorizationData = { userIdentifier: 'anna', userPassword: 'secret', uuid: 'phone-1' };
const annaByPin = { ...anna, usePin: true, useSysuser: true };

describe('DigestService', () => {
  /** What the bank answers, in this order. */
  const bank = vi.fn<(method: string, address: string, body: unknown, authorization: string) => HttpAnswer>();
  let digest: DigestService;

  beforeEach(() => {
    bank.mockReset();
    const send = async (method: string, address: string, body: unknown, headers?: Record<string, string>) => {
      await Promise.resolve();
      const { status, ...rest } = bank(method, address, body, headers?.['Authorization'] ?? '');
      if (status === 200) return { status, ...rest };
      throw { status, ...rest };
    };
    const http = {
      get: (address: string, headers: Record<string, string>) => send('get', address, undefined, headers),
      delete: (address: string, headers: Record<string, string>) => send('delete', address, undefined, headers),
      post: (address: string, body: unknown, headers: Record<string, string>) => send('post', address, body, headers),
      put: (address: string, body: unknown, headers: Record<string, string>) => send('put', address, body, headers),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: HttpService, useValue: { http } },
        { provide: AuthService, useValue: { getDeviceId: () => Promise.resolve('phone-1') } },
        { provide: SecureStorageService, useValue: {} },
      ],
    });
    digest = TestBed.inject(DigestService);
    digest.setApiUrl('https://bank/api');
  });

  const answers = (...all: HttpAnswer[]): void => all.forEach((one) => bank.mockReturnValueOnce(one));
  const authorization = (call: number): string => bank.mock.calls[call][3];
  const outcome = (method: HttpMethod, who = anna): Promise<unknown> =>
    digest.request(method, 'rest/x', who, {}).catch((error: unknown) => error);

  it('names the customer first, then signs, and keeps the challenge for later requests', async () => {
    answers(challenged, done, done);
    digest.sessionData = 's-1';
    expect(await digest.request('post', 'rest/x?a=1', anna, { amount: '5' })).toEqual({ id: '7' });
    await digest.request('get', 'rest/y', anna);

    expect(bank.mock.calls.map(([method, address]) => `${method} ${address}`)).toEqual([
      'post https://bank/api/rest/x?a=1',
      'post https://bank/api/rest/x?a=1',
      'get https://bank/api/rest/y',
    ]);
    expect(authorization(0)).toBe('SP Digest username="anna", sessionid="s-1"');
    expect(authorization(1)).toMatch(
      /^SP Digest username="anna", sessionid="s-1", realm="bank", nonce="n1", uri="rest\/x\?a=1", response="[\da-f]{32}", qop="auth", nc="00000001", cnonce="[\da-f]{32}", deviceid="phone-1""$/,
    );
  });

  // The hashes were worked out with another tool.
  it.each([
    {
      what: 'a plain password',
      who: anna,
      header: challenge,
      user: 'username="anna"',
      secret: '5ebe2294ecd0e0f08eab7690d2a6ee69',
    },
    {
      what: 'a PIN with salt',
      who: { ...annaByPin, userPassword: '7391' },
      header: 'SPIN Digest realm="bank", nonce="n1", qop="auth", salt="0YHQvtC70Yw=", hashalg="md5"',
      user: 'sysuser="anna", deviceid="phone-1"',
      secret: 'c205c9162e83543d6a537fb3d24f0800',
    },
    {
      what: 'a password as typed, to a bank that offers more than it asks for',
      who: { ...anna, userPassword: 'Zürich%2026' },
      header: 'SP Digest realm="bank", nonce="n1", qop="auth,auth-int"',
      user: 'username="anna"',
      secret: '7e5218d02f3077f9911303b52c0477bd',
    },
    {
      what: 'an encoded login, and the password hashed otherwise',
      who: { ...anna, userIdentifier: 'an%20na', userPassword: 'a b' },
      header: `${challenge}, salt="YWI=", hashalg="sha256"`,
      user: 'username="an na"',
      secret: '940acd045b476c3bcba7fec7d670d111abeb9ae1245811a43687184b7c3e6820',
    },
  ])('signs with $what', async ({ who, header, user, secret }) => {
    answers(answer(401, null, header), done);
    await digest.request('put', 'rest/x', who);
    const [, response, cnonce] = /response="(.+?)".*cnonce="(.+?)"/.exec(authorization(1))!;
    const [ha1, ha2] = [hexDigest('md5', `${user}:bank:${secret}`), hexDigest('md5', 'PUT:rest/x')];
    expect(response).toBe(hexDigest('md5', `${ha1}:n1:00000001:${cnonce}:auth:${ha2}`));
    expect(authorization(1).split('deviceid=')).toHaveLength(2);
  });

  describe('sends an order twice only when the bank refused its signature', () => {
    it.each([
      ['an error of the bank', answer(500, { errorText: 'Нет' }), 1],
      ['a refusal for business reasons', answer(400, { errorText: 'Нет' }), 1],
      ['a lost answer', noAnswer, 1],
      ['a 401 without a challenge', answer(401), 1],
      ['an outdated challenge', challenged, 3],
    ])('%s', async (_, failure, times) => {
      for (const method of ['post', 'put', 'delete'] as const) {
        digest.errorResponse = challenged;
        bank.mockReset().mockReturnValueOnce(failure).mockReturnValueOnce(challenged).mockReturnValue(done);
        await outcome(method);
        expect(bank).toHaveBeenCalledTimes(times);

        digest.resetErrorResponse();
        bank.mockReset().mockReturnValueOnce(failure).mockReturnValue(done);
        await outcome(method);
        expect(bank).toHaveBeenCalledTimes(failure === challenged ? 2 : 1);
      }
    });
  });

  it('repeats a read once after any failure, and reports the second failure', async () => {
    digest.errorResponse = challenged;
    answers(noAnswer, challenged, answer(500, { errorText: 'Нет' }));
    expect(await outcome('get')).toEqual({ errorText: 'Нет' });
    expect(bank).toHaveBeenCalledTimes(3);
  });

  it('keeps nothing of a handshake that failed without a challenge', async () => {
    answers(answer(503, 'Ведутся работы'), challenged, done);
    expect(await outcome('get')).toBe('Ведутся работы');
    expect(await outcome('get')).toEqual({ id: '7' });
    expect(authorization(1)).toBe('SP Digest username="anna"');
  });

  it('signs with no challenge that was refused, even if the refusal brought no new one', async () => {
    digest.errorResponse = challenged;
    answers(answer(401), challenged, done);
    expect(await outcome('post')).toEqual({});
    expect(await outcome('post')).toEqual({ id: '7' });
    expect(authorization(1)).toBe('SP Digest username="anna"');
  });

  it.each([
    ['the bank says so', unknownDevice, deviceIsNotRegistered],
    ['a gateway refuses', answer(401, { message: 'Unauthorized' }), { message: 'Unauthorized' }],
    ['a 401 says nothing', answer(401), {}],
    ['a gateway gets no answer', answer(504, { errorText: 'Gateway timeout' }), {}],
    ['a gateway shows its own 401', answer(401, unreadable), {}],
    ['no answer comes', answer(-1, 'java.net.ConnectException'), {}],
  ])('tells a refused device from other failures when %s', async (_, failure, error) => {
    answers(failure);
    expect(await outcome('get', annaByPin)).toEqual(error);
    answers(refusedPin, failure);
    expect(await outcome('get', { ...annaByPin, isLogin: true })).toEqual(error);
  });

  it('sends a refused PIN only once', async () => {
    answers(refusedPin, refusedPin);
    expect(await outcome('get', { ...annaByPin, isLogin: true })).toEqual({ errorCode: 1010 });
    expect(bank).toHaveBeenCalledTimes(2);
  });

  it.each([
    ['it is accepted', done, 1],
    ['it is wrong', refusedPin, 1],
    ['it is refused with a reason', answer(401, { errorCode: 1005, errorText: 'Нет' }, challenge), 1],
    ['the bank fails', answer(500, { errorText: 'Нет' }), 1],
    ['an old challenge is refused without a body', answer(401, null, challenge), 3],
    ['the challenge has grown old', answer(401, { errorCode: 1000 }, challenge), 3],
  ])('sends a PIN without a handshake when the challenge was fetched before, and %s', async (_, first, requests) => {
    answers(refusedPin);
    await digest.askForChallenge('rest/x', { ...annaByPin, userPassword: '' });
    expect(authorization(0)).toBe('SPIN Digest sysuser="anna", deviceid="phone-1"');
    answers(first, refusedPin, done);
    await outcome('get', { ...annaByPin, isLogin: true });
    expect(bank).toHaveBeenCalledTimes(1 + requests);
  });

  it('gives the whole answer, of a failure too, to those who ask for it', async () => {
    answers(challenged, done, answer(404, { errorText: 'Нет' }), answer(404, { errorText: 'Нет' }));
    const whole = { observe: 'response' } as const;
    expect(await digest.request('get', 'rest/x', anna, undefined, whole)).toMatchObject({ status: 200 });
    await expect(digest.request('delete', 'rest/x', anna, undefined, whole)).rejects.toMatchObject({
      status: 404,
      error: { errorText: 'Нет' },
    });
    await expect(digest.publicGet('public/x')).rejects.toMatchObject({ error: { errorText: 'Нет' } });
  });

  it.each([
    ['captcha="/c?size=10,20&id=1", unblockTime="01.02, 10:00", nonce="n=="', '/c?size=10,20&id=1', 'n=='],
    ['captcha=/c?size=10, nonce="n""', '/c?size=10', 'n'],
  ])('reads the challenge %s', (header, captcha, nonce) => {
    const challenge = readChallenge(answer(401, null, `SP Digest ${header}`));
    expect(challenge).toMatchObject({ scheme: 'SP Digest', params: { captcha, nonce } });
  });

  it('takes no quote mark from the captcha answer into the header', async () => {
    answers(done);
    await outcome('get', { ...anna, captcha: 'a"b\n' });
    expect(authorization(0)).toBe('SP Digest username="anna", captcha="ab"');
  });

  it('signs nothing for a customer who has signed out, and forgets his session', async () => {
    digest.sessionData = 's-1';
    bank.mockImplementationOnce(() => {
      TestBed.inject(CustomerSession).end();
      return challenged;
    });
    expect(await outcome('post')).toBe(customerLeft);
    expect(bank).toHaveBeenCalledOnce();
    expect([digest.sessionData, digest.errorResponse]).toEqual(['', undefined]);
  });
});
