import type { HttpAnswer, HttpMethod, HttpOptions, ResponseType } from './api.types';
import type { HttpAdapter, HttpHeaders, Observed } from './http.types';

export interface HttpRequest {
  readonly method: HttpMethod;
  readonly address: string;
  readonly body?: unknown;
  readonly headers: HttpHeaders;
  readonly responseType: ResponseType;
}

/** The four operations over whatever client carries the request. */
export abstract class BaseHttpAdapter implements HttpAdapter {
  get<T = unknown, O extends HttpOptions['observe'] = 'body'>(
    address: string,
    headers?: HttpHeaders,
    responseType?: ResponseType,
    observe?: O,
  ): Promise<Observed<T, O>> {
    return this.#request('get', address, undefined, headers, responseType, observe);
  }

  post<T = unknown, O extends HttpOptions['observe'] = 'body'>(
    address: string,
    body?: unknown,
    headers?: HttpHeaders,
    responseType?: ResponseType,
    observe?: O,
  ): Promise<Observed<T, O>> {
    return this.#request('post', address, body, headers, responseType, observe);
  }

  put<T = unknown, O extends HttpOptions['observe'] = 'body'>(
    address: string,
    body?: unknown,
    headers?: HttpHeaders,
    responseType?: ResponseType,
    observe?: O,
  ): Promise<Observed<T, O>> {
    return this.#request('put', address, body, headers, responseType, observe);
  }

  delete<T = unknown, O extends HttpOptions['observe'] = 'body'>(
    address: string,
    headers?: HttpHeaders,
    responseType?: ResponseType,
    observe?: O,
  ): Promise<Observed<T, O>> {
    return this.#request('delete', address, undefined, headers, responseType, observe);
  }

  /** Fails with an `HttpAnswer`, also when no answer came. */
  protected abstract send(request: HttpRequest): Promise<HttpAnswer>;

  async #request<T, O extends HttpOptions['observe']>(
    method: HttpMethod,
    address: string,
    body: unknown,
    headers: HttpHeaders = {},
    responseType: ResponseType = 'json',
    observe?: O,
  ): Promise<Observed<T, O>> {
    const answer = await this.send({ method, address, body, headers, responseType });
    return (observe === 'response' ? answer : answer.body) as Observed<T, O>;
  }
}

/** JSON where the text is JSON, else the text. */
export function parsed(text: unknown): unknown {
  if (typeof text !== 'string') return text;
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
