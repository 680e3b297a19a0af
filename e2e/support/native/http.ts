import { made } from './made.ts';
import type { System } from './scripts.ts';

/** The arguments of "get" and "delete". "post" and "put" have a body and its serializer after the address. */
type Args = [url: string, headers: Record<string, string>, number, number, boolean, responseType: string];
interface Form {
  buffers: string[];
  names: string[];
  fileNames: (string | null)[];
  types: (string | null)[];
}

export interface Result {
  success: boolean;
  data?: unknown;
}

/** The pinned client of the phone. It answers as its native sources do; what it sends are real requests to the bank. */
export class PinnedClient {
  /** What the server shows, or "missing": none was packed with the app, which only Android notices before a request. */
  certificate: 'right' | 'wrong' | 'missing' = 'right';
  /** The connection breaks off before the server has shown its certificate. */
  breaksOff = false;
  /** The bank knows its customer by a cookie, too, and answers him then without a signature. */
  knowsByCookie = false;
  /** What it has answered him, by address. */
  readonly #told = new Map<string, Result>();
  readonly #system: System;
  #pinned = false;

  constructor(system: System) {
    this.#system = system;
  }

  forget(): void {
    this.#pinned = false;
  }

  async call(action: string, args: unknown[]): Promise<Result> {
    if (action === 'setServerTrustMode') {
      if (this.certificate === 'missing' && this.#system === 'android')
        return { success: false, data: 'An error occured while configuring SSL cert mode' };
      this.#pinned = args[0] === 'pinned';
      return { success: true };
    }
    const hasBody = action === 'post' || action === 'put';
    if (!hasBody && action !== 'get' && action !== 'delete')
      throw new Error(`The phone's client was told to "${action}".`);
    const [url, headers, , , , responseType] = (hasBody ? [args[0], ...args.slice(3)] : args) as Args;
    if (!this.#pinned) throw new Error(`${url} was asked for before the certificates were pinned.`);
    if (this.#system === 'android' && headers['Connection'] !== 'close')
      throw new Error(`When the connection breaks off, Android asks for ${url} again by itself.`);
    if (!hasBody && headers['Content-Type'] && headers['Authorization']?.includes('response='))
      throw new Error(`${url} tells the type of a body that it doesn't have.`);
    const fail = (status: number, error: string): Result => ({ success: false, data: { status, url, error } });
    if (this.certificate !== 'right') return fail(-2, 'TLS connection could not be established');
    if (this.breaksOff) return fail(made.mistakesHandshake(this.#system) ? -2 : -1, 'connection closed');

    const isSigned = headers['Authorization']?.includes('response=');
    const told = !isSigned && headers['Cookie'] && this.#told.get(url);
    if (told) return told;

    const request = hasBody ? this.#body(args[1], args[2] as string, headers) : { headers };
    let answer: Response;
    let content: Buffer;
    try {
      answer = await fetch(url, { method: action.toUpperCase(), ...request });
      // The connection may break off in the middle of the answer.
      content = Buffer.from(await answer.arrayBuffer());
    } catch {
      return fail(-1, 'There was an error with the request');
    }
    const isFile = answer.ok && responseType === 'blob';
    const isKnown = this.knowsByCookie && isSigned && answer.ok;
    const result = {
      success: answer.ok,
      data: {
        status: answer.status,
        url,
        headers: { ...Object.fromEntries(answer.headers), ...(isKnown && { 'set-cookie': 'session=1' }) },
        [answer.ok ? 'data' : 'error']: content.toString(isFile ? 'base64' : 'utf8'),
      },
    };
    if (isKnown) this.#told.set(url, result);
    return result;
  }

  #body(data: unknown, serializer: string, headers: Record<string, string>): RequestInit {
    if (serializer === 'multipart') {
      const { buffers, names, fileNames, types } = data as Form;
      const form = new FormData();
      for (const [index, buffer] of buffers.entries()) {
        const content = Buffer.from(buffer, 'base64');
        const fileName = fileNames[index];
        if (fileName === null) form.append(names[index], content.toString());
        else form.append(names[index], new Blob([content], { type: types[index] ?? '' }), fileName);
      }
      return { body: form, headers };
    }
    if (serializer === 'utf8')
      return {
        body: (data as { text: string }).text,
        headers: { 'content-type': 'text/plain; charset=UTF-8', ...lowerCase(headers) },
      };
    if (this.#system === 'ios' && /\d\.\d/.test(JSON.stringify(data)))
      throw new Error('An iPhone changes the fractions in a body that it makes JSON of itself.');
    return {
      body: JSON.stringify(data),
      headers: { 'content-type': 'application/json; charset=UTF-8', ...lowerCase(headers) },
    };
  }
}

const lowerCase = (headers: Record<string, string>): Record<string, string> =>
  Object.fromEntries(Object.entries(headers).map(([name, value]) => [name.toLowerCase(), value]));
