import { Injectable } from '@angular/core';
import type { ApiRequest, AuthorizationData, HttpAnswer, HttpOptions } from './api.types';

type WholeAnswer = HttpOptions & { observe: 'response' };

/** The one door to the bank. Paths are relative to the API address. Every failure is an `ApiErrorBody` or a text. */
@Injectable({ providedIn: 'root' })
export class ApiService {
  /** The current API address, without a slash at its end. */
  API_URL = '';

  /** Signed with `authData` when it holds an identity and a password, else as the signed-in customer. */
  makeRequest<T = unknown>(
    request: ApiRequest & { httpOptions: WholeAnswer },
    authData?: AuthorizationData,
  ): Promise<HttpAnswer<T>>;
  makeRequest<T = unknown>(request: ApiRequest, authData?: AuthorizationData): Promise<T>;
  makeRequest(_request: ApiRequest, _authData?: AuthorizationData): Promise<unknown> {
    return Promise.reject(new Error('not built yet'));
  }

  get<T = unknown>(uri: string, httpOptions: WholeAnswer): Promise<HttpAnswer<T>>;
  get<T = unknown>(uri: string, httpOptions?: HttpOptions): Promise<T>;
  get(uri: string, httpOptions?: HttpOptions): Promise<unknown> {
    return this.makeRequest({ method: 'get', uri, httpOptions });
  }

  post<T = unknown>(uri: string, data: unknown, httpOptions?: HttpOptions): Promise<T> {
    return this.makeRequest({ method: 'post', uri, data, httpOptions });
  }

  put<T = unknown>(uri: string, data?: unknown, httpOptions?: HttpOptions): Promise<T> {
    return this.makeRequest({ method: 'put', uri, data, httpOptions });
  }

  delete<T = unknown>(uri: string, httpOptions?: HttpOptions): Promise<T> {
    return this.makeRequest({ method: 'delete', uri, httpOptions });
  }

  /** Without authorization, for public data. */
  publicGet<T = unknown>(_uri: string): Promise<T> {
    return Promise.reject(new Error('not built yet'));
  }

  publicPost<T = unknown>(_uri: string, _data: unknown): Promise<T> {
    return Promise.reject(new Error('not built yet'));
  }
}
