/** Who asks, and how the request proves it. */
export interface AuthorizationData {
  /** Login or the system user the bank issued, URL-encoded. */
  userIdentifier: string;
  /** Password or PIN. */
  userPassword?: string;
  usePin?: boolean;
  useSysuser?: boolean;
  /** Device id. */
  uuid?: string;
  captcha?: string;
  isLogin?: boolean;
}

export type ResponseType = 'json' | 'text' | 'blob';

export interface HttpOptions {
  responseType?: ResponseType;
  /** "response": the whole answer instead of its body. */
  observe?: 'body' | 'response';
  contentType?: string;
}

export type HttpMethod = 'get' | 'post' | 'put' | 'delete';

export interface ApiRequest {
  method: HttpMethod;
  /** Relative to the API address, without a leading slash, query included. */
  uri: string;
  data?: unknown;
  httpOptions?: HttpOptions;
}

/** One record for answers and failures, whichever client carried the request. */
export interface HttpAnswer<T = unknown> {
  /** 0 or a negative number: no answer came. */
  readonly status: number;
  /** Name in any case; null when absent. */
  header(name: string): string | null;
  readonly body: T;
}

/** What the bank says of a failure. */
export interface ApiErrorBody {
  errorCode?: number | string;
  errorText?: string;
  errorMessage?: string;
  [field: string]: unknown;
}

/** How an unsigned request fails, and one that asked for the whole answer. */
export interface FailedAnswer extends HttpAnswer<ApiErrorBody | string> {
  /** The body under the name by which `failureText` finds it. */
  readonly error: ApiErrorBody | string;
}
