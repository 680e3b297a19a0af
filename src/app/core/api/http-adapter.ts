import type { HttpAnswer, HttpMethod, ResponseType } from './api.types';
import type { HttpAdapter, HttpHeaders, PlainRequest, RequestWithBody } from './http.types';

export interface HttpRequest {
  readonly method: HttpMethod;
  readonly address: string;
  readonly body?: unknown;
  readonly headers: HttpHeaders;
  readonly responseType: ResponseType;
}

/** The body of an answer that isn't the bank's: a gateway's page, or broken JSON. Nobody gets to see its text. */
export const unreadable = Object.freeze({});

/** The four operations over whatever client carries the request. */
export abstract class BaseHttpAdapter implements HttpAdapter {
  readonly get = this.#plain('get');
  readonly post = this.#withBody('post');
  readonly put = this.#withBody('put');
  readonly delete = this.#plain('delete');

  /** Fails with an `HttpAnswer`, also when no answer came. */
  protected abstract send(request: HttpRequest): Promise<HttpAnswer>;

  #plain(method: HttpMethod): PlainRequest {
    const request = this.#withBody(method);
    return (address, headers, responseType, observe) => request(address, undefined, headers, responseType, observe);
  }

  #withBody(method: HttpMethod): RequestWithBody {
    return async (address, body, headers = {}, responseType = 'json', observe) => {
      const answer = await this.send({ method, address, body, headers, responseType });
      if (answer.body === unreadable || isPageForFile(answer)) throw { ...answer, body: unreadable };
      return (observe === 'response' ? answer : answer.body) as never;
    };
  }
}

/** An HTML page in place of a file: a real HTML file comes with a file name. */
const isPageForFile = ({ body, header }: HttpAnswer): boolean =>
  body instanceof Blob && body.type.startsWith('text/html') && !header('Content-Disposition');

/** Ids and codes: "id", "accId", "curr_code", "codeE164", "corrInn". `errorCode` stays a number: 0 is no error. */
const names =
  /("(?!errorCode)(?:id|\w*(?:_id|Id|[cC]ode|codeE164|[iI]nn|[kK]pp|[bB]ik|[nN]umber|[pP]hone))"\s*:\s*)(\d+)(?=\s*[,}])/g;

/**
 * JSON where the text is JSON, else the text. A member that the bank leaves at null counts as missing everywhere, and
 * ids and codes are texts, also where it writes them as numbers.
 */
export function parsed(text: unknown): unknown {
  if (typeof text !== 'string') return text;
  try {
    return JSON.parse(text.replace(names, '$1"$2"'), text.includes('null') ? withoutNull : undefined);
  } catch {
    return /^\s*[<{[]/.test(text) ? unreadable : text;
  }
}

function withoutNull(this: unknown, key: string, value: unknown): unknown {
  return value === null && key && !Array.isArray(this) ? undefined : value;
}
