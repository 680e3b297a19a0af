import type { HttpAnswer } from './api.types';
import { BaseHttpAdapter, parsed, type HttpRequest } from './http-adapter';

/** The web view's own client, for a plain browser. */
export class BrowserHttpAdapter extends BaseHttpAdapter {
  protected async send({ method, address, body, headers, responseType }: HttpRequest): Promise<HttpAnswer> {
    const asIs = body === undefined || typeof body === 'string' || body instanceof FormData;
    let response: Response;
    let data: unknown;
    try {
      response = await fetch(address, {
        method: method.toUpperCase(),
        headers: asIs ? headers : { 'Content-Type': 'application/json', ...headers },
        body: asIs ? body : JSON.stringify(body),
      });
      // A failure is told in words, whatever was asked for.
      if (!response.ok) data = parsed(await response.text());
      else if (responseType === 'blob') data = await response.blob();
      else data = responseType === 'text' ? await response.text() : parsed(await response.text());
    } catch {
      throw { status: 0, header: () => null, body: undefined } satisfies HttpAnswer;
    }
    const answer: HttpAnswer = {
      status: response.status,
      header: (name) => response.headers.get(name),
      body: data,
    };
    if (!response.ok) throw answer;
    return answer;
  }
}
