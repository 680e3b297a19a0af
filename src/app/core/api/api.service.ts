import { Injectable, Injector, inject } from '@angular/core';
import { network } from '@app/platform/network';
import { AuthService } from '../auth/auth.service';
import { NavigationService } from '../navigation/navigation.service';
import { ApiUrlService } from './api-url.service';
import type { ApiErrorBody, ApiRequest, AuthorizationData, HttpAnswer, HttpOptions } from './api.types';
import { DigestService, failed } from './digest.service';
import { parsed } from './http-adapter';
import { deviceIsNotRegistered } from './silent-errors';

type WholeAnswer = HttpOptions & { observe: 'response' };

/** The bank's refusal in a body, also when a file or a text was asked for. */
async function refusalIn(body: unknown): Promise<ApiErrorBody | undefined> {
  const isJson = !(body instanceof Blob) || body.type.includes('json');
  const words = isJson && parsed(body instanceof Blob ? await body.text() : body);
  return (words as ApiErrorBody | null)?.errorCode ? (words as ApiErrorBody) : undefined;
}

/**
 * Every request to the bank goes through here. Paths are relative to the API address. A request fails with the bank's
 * `ApiErrorBody` or a text, with a `FailedAnswer` when it asked for the whole answer.
 */
@Injectable({ providedIn: 'root' })
export class ApiService {
  readonly #digest = inject(DigestService);
  readonly #injector = inject(Injector);
  readonly #auth = inject(AuthService);
  readonly #navigation = inject(NavigationService);

  /** The current API address, without a slash at its end. */
  API_URL = '';

  constructor() {
    inject(ApiUrlService).apiUrl$.subscribe((address) => {
      this.API_URL = address;
      this.#digest.setApiUrl(address);
    });
  }

  /** Signed with `authData` when it holds an identity and a password, else as the signed-in customer. */
  makeRequest<T = unknown>(
    request: ApiRequest & { httpOptions: WholeAnswer },
    authData?: AuthorizationData,
  ): Promise<HttpAnswer<T>>;
  makeRequest<T = unknown>(request: ApiRequest, authData?: AuthorizationData): Promise<T>;
  async makeRequest(request: ApiRequest, authData?: AuthorizationData): Promise<unknown> {
    try {
      const complete = authData?.userIdentifier && authData.userPassword;
      const identity = complete ? authData : await this.#auth.getAuthorizationData();
      const { method, uri, data, httpOptions } = request;
      const send = (sender: AuthorizationData): Promise<unknown> =>
        this.#digest.request(method, uri, sender, data, httpOptions);
      const result = await this.#unlessRenamed(identity, send);
      const whole = httpOptions?.observe === 'response' ? (result as HttpAnswer) : undefined;
      const body = whole ? whole.body : result;
      // A caller that asked for the whole answer checks it for a refusal itself, unless it is a file.
      const refusal = whole && !(body instanceof Blob) ? undefined : await refusalIn(body);
      if (refusal) throw whole ? failed(whole, refusal) : refusal;
      return result;
    } catch (error) {
      if (error === deviceIsNotRegistered) setTimeout(() => void this.#signOut(), 300);
      throw error;
    }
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

  /** Without authorization, for public data. Fails with a `FailedAnswer`. */
  publicGet<T = unknown>(uri: string): Promise<T> {
    return this.#digest.publicGet(uri);
  }

  publicPost<T = unknown>(uri: string, data: unknown): Promise<T> {
    return this.#digest.publicPost(uri, data);
  }

  /** Before a phone counts as unknown: a change of its PIN may have given the customer another name. */
  async #unlessRenamed(
    identity: AuthorizationData,
    send: (identity: AuthorizationData) => Promise<unknown>,
  ): Promise<unknown> {
    try {
      return await send(identity);
    } catch (error) {
      if (error !== deviceIsNotRegistered) throw error;
      const { PinChange } = await import('../auth/pin-change.service');
      return this.#injector.get(PinChange).repeat(identity, send);
    }
  }

  /** The bank does not know this phone any more, so nothing kept here can sign the customer in again. */
  async #signOut(): Promise<void> {
    if (!(await network.isOnline())) return;
    // A further tap of his would lead past the login page, to screens where nothing loads any more.
    const release = this.#navigation.hold();
    try {
      await this.#auth.clearAuthInfo(true, true);
      await this.#navigation.root('login', undefined, { force: true, keep: true });
    } finally {
      release();
    }
  }
}
