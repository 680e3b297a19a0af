import { pinnedHttp, type NativeAnswer, type NativeFailure } from '@app/platform/pinned-http';
import type { HttpAnswer } from './api.types';
import { BaseHttpAdapter, parsed, type HttpRequest } from './http-adapter';

/** The phone's client, which checks the server against the certificates packaged with the app. */
export class NativeHttpAdapter extends BaseHttpAdapter {
  protected async send({ method, address, body, headers, responseType }: HttpRequest): Promise<HttpAnswer> {
    let answer: NativeAnswer;
    try {
      answer = await pinnedHttp.request({ method, url: address, data: body, headers, responseType });
    } catch (error) {
      const failure = error as NativeFailure;
      throw toAnswer(failure.status, failure.headers, parsed(failure.error));
    }
    const { status, data } = answer;
    return toAnswer(status, answer.headers, responseType === 'json' ? parsed(data) : data);
  }
}

/** The plug-in names headers in lower case. */
const toAnswer = (status: number, headers: NativeAnswer['headers'] = {}, body: unknown): HttpAnswer => ({
  status,
  header: (name) => headers[name.toLowerCase()] ?? null,
  body,
});
