import { createHash, randomUUID } from 'node:crypto';

const digest = (algorithm: string, text: string) => createHash(algorithm).update(text).digest('hex');

/** Signs requests as a phone does: for the bank's own tests. */
export class Client {
  readonly #url: string;
  readonly #who: string;
  readonly #password: string;
  readonly #scheme: string;
  #challenge?: Record<string, string>;

  constructor(url: string, who: string, password: string, scheme = 'SP') {
    this.#url = url;
    this.#who = `${who}, sessionid="${randomUUID()}"`;
    this.#password = password;
    this.#scheme = scheme;
  }

  async send(method: string, path: string, body?: object | string): Promise<Response> {
    if (!this.#challenge) {
      const asked = await this.#fetch(method, path, `${this.#scheme} Digest ${this.#who}`, body);
      const header = asked.headers.get('WWW-Authenticate');
      if (!header) return asked;
      this.#challenge = Object.fromEntries(
        [...header.matchAll(/(\w+)="([^"]*)"/g)].map(([, key, value]) => [key, value]),
      );
    }
    return this.#fetch(method, path, this.#sign(method, path, this.#challenge), body);
  }

  async ask<T>(method: string, path: string, body?: object | string): Promise<T> {
    const response = await this.send(method, path, body);
    if (!response.ok) throw new Error(`${method} ${path}: ${response.status} ${await response.text()}`);
    return (await response.json()) as T;
  }

  /** The header of a signed request, after the handshake. */
  async sign(method: string, path: string): Promise<string> {
    if (!this.#challenge) await this.send(method, path);
    return this.#sign(method, path, this.#challenge!);
  }

  #sign(method: string, path: string, { realm, nonce, qop, salt, hashalg }: Record<string, string>): string {
    const cnonce = digest('md5', randomUUID());
    const secret = digest(hashalg, `${this.#password}{${Buffer.from(salt, 'base64').toString()}}`);
    const ha1 = digest('md5', `${this.#who}:${realm}:${secret}`);
    const ha2 = digest('md5', `${method}:${path}`);
    const response = digest('md5', [ha1, nonce, '00000001', cnonce, qop, ha2].join(':'));
    const values = { realm, nonce, uri: path, response, qop: 'auth', nc: '00000001', cnonce };
    const rest = Object.entries(values).map(([key, value]) => `${key}="${value}"`);
    return `${this.#scheme} Digest ${[this.#who, ...rest].join(', ')}"`;
  }

  #fetch(method: string, path: string, authorization: string, body?: object | string): Promise<Response> {
    return fetch(`${this.#url}/api/${path}`, {
      method,
      headers: {
        Authorization: authorization,
        ...(body && { 'Content-Type': typeof body === 'string' ? 'text/plain' : 'application/json' }),
      },
      body: typeof body === 'string' ? body : body && JSON.stringify(body),
    });
  }
}
