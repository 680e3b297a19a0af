import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, filter, firstValueFrom } from 'rxjs';
import { AuthService } from '../auth/auth.service';
import { CustomerSession } from '../customer/customer-session';
import { SecureStorageService } from '../storage/secure-storage.service';
import { SharedAnswer } from '../utils/shared-answer';
import type {
  ApiErrorBody,
  ApiRequest,
  AuthorizationData,
  FailedAnswer,
  HttpAnswer,
  HttpMethod,
  HttpOptions,
} from './api.types';
import { readChallenge } from './digest-challenge';
import { HttpService } from './http.service';
import type { HttpHeaders } from './http.types';
import { deviceIsNotRegistered } from './silent-errors';

interface SignedRequest extends ApiRequest {
  readonly httpOptions: HttpOptions;
  readonly authData: AuthorizationData;
}

const notCached = { 'Cache-control': 'no-store', Pragma: 'no-cache', Expires: '0' };
const sessionIdKey = 'sessionid';

/** The bank's code for a password or PIN that is not the customer's. */
export const wrongSecret = 1010;
/** The bank's code for a sign-in that it refuses for a reason told in `errorText`. */
export const refusedWithText = 1005;

/**
 * Signs and sends every request: a scheme close to HTTP digest authentication, with the bank's own parameters.
 * The first request only names the customer; the bank refuses it with a challenge, which then serves until it is refused.
 */
@Injectable({ providedIn: 'root' })
export class DigestService {
  readonly #http = inject(HttpService).http;
  readonly #auth = inject(AuthService);
  readonly #store = inject(SecureStorageService);
  readonly #session = inject(CustomerSession);
  /** Kept, because import() keeps the request waiting even when the script is there. */
  readonly #signature = new SharedAnswer(() => import('./digest-signature'));

  readonly apiUrl$ = new BehaviorSubject('');

  /** The refusal that holds the challenge in force. */
  errorResponse?: HttpAnswer;
  /** The session id that every request carries while it is set. */
  sessionData = '';
  /** Set by the login page before a password sign-in, taken back by the PIN page after a PIN sign-in. */
  loginWithPass = false;

  /** Changes with every reset, so that a challenge asked for before it is not kept after it. */
  #handshakes = {};

  constructor() {
    this.#session.ended$.subscribe(() => {
      this.sessionData = '';
      this.resetErrorResponse();
    });
  }

  async request(
    method: HttpMethod,
    path: string,
    authData: AuthorizationData,
    data?: unknown,
    httpOptions: HttpOptions = {},
  ): Promise<unknown> {
    // Browsers send an apostrophe as "%27", and the signature covers the path as it is sent.
    const request = { method, uri: path.replaceAll("'", '%27'), authData, data, httpOptions };
    const challenge = this.errorResponse;
    const answer = challenge ? await this.#sendSigned(request, challenge, true) : await this.#shakeHands(request);
    return httpOptions.observe === 'response' ? answer : answer.body;
  }

  /** Fetches the challenge and the script for signing in advance, so that the first signed request needs no handshake. */
  async askForChallenge(uri: string, authData: AuthorizationData): Promise<void> {
    const handshakes = this.#handshakes;
    this.#signature.get().catch(() => undefined);
    const failure: unknown = await this.#introduce({ method: 'get', uri, authData, httpOptions: {} }).catch(
      (error: unknown) => error,
    );
    if (isFailedRequest(failure) && isChallenge(failure) && handshakes === this.#handshakes)
      this.errorResponse = failure;
  }

  async publicGet<T = unknown>(path: string): Promise<T> {
    const address = await this.#address(path);
    return this.#http.get<T>(address).catch(fail);
  }

  async publicPost<T = unknown>(path: string, body: unknown): Promise<T> {
    const address = await this.#address(path);
    return this.#http.post<T>(address, body).catch(fail);
  }

  /** Waits until the API address is known. */
  getApiUrl(): Promise<string> {
    return firstValueFrom(this.apiUrl$.pipe(filter(Boolean)));
  }

  setApiUrl(address: string): void {
    this.apiUrl$.next(address);
  }

  /** Keeps the session id for the next start of the app. */
  async setSessionData(sessionId: string): Promise<void> {
    await this.#store.set(sessionIdKey, sessionId);
  }

  async getSessionData(): Promise<string> {
    return (await this.#store.get(sessionIdKey)) ?? '';
  }

  /** The next request starts a new handshake. */
  resetErrorResponse(): void {
    this.errorResponse = undefined;
    this.#handshakes = {};
  }

  getUserParamsString({ userIdentifier, useSysuser, usePin, uuid, captcha }: AuthorizationData): string {
    return parameters({
      [useSysuser ? 'sysuser' : 'username']: userIdentifier,
      deviceid: usePin ? (uuid ?? '') : undefined,
      sessionid: this.sessionData || undefined,
      // The customer types the captcha: a quote mark in it must not end the header's value early.
      captcha: captcha?.replace(/["\p{Cc}]/gu, ''),
    });
  }

  getFirstAuthorizationHeader(authData: AuthorizationData): string {
    return `${authData.usePin ? 'SPIN' : 'SP'} Digest ${this.getUserParamsString(authData)}`;
  }

  /**
   * False when the bank does not know this device any more, which ends the sign-in for good. So only the bank's own word
   * counts: a gateway's 401, a maintenance page or a lost connection says nothing about the device.
   */
  checkDeviceRegistration(failure: HttpAnswer): boolean {
    const challenge = readChallenge(failure);
    if (!challenge && failure.status === 401) console.debug('!!! Что-то не так с заголовком авторизации');
    return !challenge?.params['deviceIsNotRegistered']?.includes('true');
  }

  /** Sends the request with the customer's name only. The bank's refusal brings the challenge for signing it. */
  async #shakeHands(request: SignedRequest): Promise<HttpAnswer> {
    const { authData } = request;
    const handshakes = this.#handshakes;
    try {
      return await this.#introduce(request);
    } catch (failure) {
      if (!isFailedRequest(failure)) throw failure;
      if (authData.usePin) this.#checkDevice(failure);
      // Anything but a challenge may come from a bank that has done what the request asked for.
      if (!isChallenge(failure) || !authData.userPassword) throw refusal(failure, request);
      if (handshakes === this.#handshakes) this.errorResponse = failure;
      return this.#sendSigned(request, failure, false);
    }
  }

  #checkDevice(failure: HttpAnswer): void {
    if (this.checkDeviceRegistration(failure)) return;
    // The challenge was meant for a name that the bank doesn't know.
    this.resetErrorResponse();
    throw deviceIsNotRegistered;
  }

  #introduce(request: SignedRequest): Promise<HttpAnswer> {
    return this.#send(request, {
      Authorization: this.getFirstAuthorizationHeader(request.authData),
      'Content-Type': 'application/json',
    });
  }

  async #sendSigned(request: SignedRequest, challenge: HttpAnswer, mayRetry: boolean): Promise<HttpAnswer> {
    const { method, authData, httpOptions } = request;
    const deviceId = await this.#auth.getDeviceId();
    const { contentType } = httpOptions;
    try {
      return await this.#send(request, {
        // The bank expects the additional quote mark.
        Authorization: `${await this.#digestHeader(request, challenge, deviceId)}"`,
        ...(contentType && { 'Content-Type': contentType }),
      });
    } catch (failure) {
      if (!isFailedRequest(failure)) throw failure;
      if (authData.isLogin && authData.usePin) this.#checkDevice(failure);
      // Only a refused signature proves that the bank did nothing: an order must never be sent twice.
      const harmless = authData.isLogin ? isStale(failure) : method === 'get' || isChallenge(failure);
      const isRepeated = mayRetry && !!authData.userPassword && harmless;
      // With or without a new one in it, a 401 says that this challenge serves no more.
      if ((isRepeated || failure.status === 401) && this.errorResponse === challenge) this.errorResponse = undefined;
      if (!isRepeated) throw refusal(failure, request);
      return this.#shakeHands(request);
    }
  }

  async #send({ method, uri, data, httpOptions }: SignedRequest, headers: HttpHeaders): Promise<HttpAnswer> {
    const address = await this.#address(uri);
    const all = { ...headers, ...notCached };
    const type = httpOptions.responseType ?? 'json';
    // After a sign-out the request goes no further: its next step would carry the next customer's session.
    return this.#session.own(
      method === 'get' || method === 'delete'
        ? this.#http[method](address, all, type, 'response')
        : this.#http[method](address, data, all, type, 'response'),
    );
  }

  async #digestHeader({ method, uri, authData }: SignedRequest, answer: HttpAnswer, deviceId: string): Promise<string> {
    const challenge = readChallenge(answer);
    if (!challenge) return '';
    if (!authData.userPassword) {
      console.debug('!!! Что-то не так с паролем пользователя');
      return '';
    }
    const { scheme, params } = challenge;
    const { realm = '', nonce = '' } = params;

    const { sign } = await this.#signature.get();
    const user = this.getUserParamsString(authData);
    const signature = sign(method, uri, user, authData.userPassword, params);
    const deviceid = scheme === 'SP Digest' && !authData.usePin ? deviceId || undefined : undefined;
    return `${scheme} ${user}, ${parameters({ realm, nonce, uri, ...signature, deviceid })}`;
  }

  async #address(path: string): Promise<string> {
    return `${await this.getApiUrl()}/${path}`;
  }
}

const parameters = (values: Readonly<Record<string, string | undefined>>): string =>
  Object.entries(values)
    .filter(([, value]) => value !== undefined)
    .map(([key, value]) => `${key}="${value}"`)
    .join(', ');

/** Whether this is how a request itself fails, answered or not. */
export const isFailedRequest = (failure: unknown): failure is HttpAnswer<ApiErrorBody | null> =>
  typeof (failure as Partial<HttpAnswer> | null)?.header === 'function';

const isChallenge = (failure: HttpAnswer): boolean => failure.status === 401 && !!readChallenge(failure);

/** No answer came from the bank, which may have acted: the connection failed, or a gateway gave up (502, 504). */
const isUnanswered = ({ status }: HttpAnswer): boolean => status <= 0 || status === 502 || status === 504;

/** Turns an answer into a `FailedAnswer`, with the bank's error if it sent one. */
export function failed(answer: HttpAnswer, words = answer.body): FailedAnswer {
  const error = ((!isUnanswered(answer) && words) || {}) as ApiErrorBody | string;
  return { ...answer, body: error, error };
}

/** Whether the bank refused only an old challenge. A refused sign-in is never repeated: each costs an attempt. */
function isStale(failure: HttpAnswer): boolean {
  const { errorCode } = (failure.body ?? {}) as Partial<ApiErrorBody>;
  return isChallenge(failure) && ![wrongSecret, refusedWithText].includes(Number(errorCode));
}

const refusal = (failure: HttpAnswer, { httpOptions }: SignedRequest): FailedAnswer | FailedAnswer['error'] =>
  httpOptions.observe === 'response' ? failed(failure) : failed(failure).error;

function fail(failure: HttpAnswer): never {
  throw failed(failure);
}
