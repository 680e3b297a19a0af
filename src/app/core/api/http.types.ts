import type { HttpAnswer, HttpOptions, ResponseType } from './api.types';

export type HttpHeaders = Readonly<Record<string, string>>;

type Observe = HttpOptions['observe'];

/** What a request delivers: the body, or the whole answer for those who asked for it. */
type Observed<T, O extends Observe> = O extends 'response' ? HttpAnswer<T> : T;

export type PlainRequest = <T = unknown, O extends Observe = 'body'>(
  address: string,
  headers?: HttpHeaders,
  responseType?: ResponseType,
  observe?: O,
) => Promise<Observed<T, O>>;

export type RequestWithBody = <T = unknown, O extends Observe = 'body'>(
  address: string,
  body?: unknown,
  headers?: HttpHeaders,
  responseType?: ResponseType,
  observe?: O,
) => Promise<Observed<T, O>>;

/** Carries requests to full addresses. A failure arrives as an `HttpAnswer` too, whoever carried the request. */
export interface HttpAdapter {
  readonly get: PlainRequest;
  readonly post: RequestWithBody;
  readonly put: RequestWithBody;
  readonly delete: PlainRequest;
}
