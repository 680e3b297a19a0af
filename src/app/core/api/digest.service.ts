import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { AuthorizationData, HttpAnswer, HttpMethod, HttpOptions } from './api.types';

/** Signs and sends every request: a scheme close to HTTP digest authentication, with the bank's own parameters. */
@Injectable({ providedIn: 'root' })
export class DigestService {
  readonly apiUrl$ = new BehaviorSubject('');

  /** The session id that every request carries while it is set. */
  sessionData = '';
  /** Set by the login page before a password sign-in, taken back by the PIN page after a PIN sign-in. */
  loginWithPass = false;

  request(
    _method: HttpMethod,
    _path: string,
    _authData: AuthorizationData,
    _body?: unknown,
    _options?: HttpOptions,
  ): Promise<unknown> {
    return Promise.reject(new Error('not built yet'));
  }

  publicGet<T = unknown>(_path: string): Promise<T> {
    return Promise.reject(new Error('not built yet'));
  }

  publicPost<T = unknown>(_path: string, _body: unknown): Promise<T> {
    return Promise.reject(new Error('not built yet'));
  }

  /** The first address there is. */
  getApiUrl(): Promise<string> {
    return Promise.reject(new Error('not built yet'));
  }

  setApiUrl(address: string): void {
    this.apiUrl$.next(address);
  }

  /** False when the answer says that the bank does not know this device. */
  checkDeviceRegistration(_failure: HttpAnswer): boolean {
    return true;
  }

  /** Keeps the session id for the next start of the app. */
  setSessionData(_sessionId: string): Promise<void> {
    return Promise.reject(new Error('not built yet'));
  }

  getSessionData(): Promise<string> {
    return Promise.reject(new Error('not built yet'));
  }

  /** The next request starts a new handshake. */
  resetErrorResponse(): void {}
}
