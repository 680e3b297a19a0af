import { afterEach, describe, expect, it, vi } from 'vitest';
import { pinnedHttp, type NativeFailure } from '@app/platform/pinned-http';
import type { HttpAnswer } from './api.types';
import { BrowserHttpAdapter } from './browser-http-adapter';
import { unreadable } from './http-adapter';
import { NativeHttpAdapter } from './native-http-adapter';

const address = 'https://bank.example/api/rest/personal/x';

const server = (body: BodyInit | null, status = 200, headers: Record<string, string> = {}) =>
  vi.spyOn(window, 'fetch').mockImplementation(() => Promise.resolve(new Response(body, { status, headers })));

const failureOf = (request: Promise<unknown>) =>
  request.then(
    () => expect.unreachable(),
    (error: HttpAnswer) => error,
  );

afterEach(() => vi.restoreAllMocks());

describe.each([
  ['phone', new NativeHttpAdapter()],
  ['browser', new BrowserHttpAdapter()],
])('the client of the %s', (_name, http) => {
  it('delivers bodies by their kind', async () => {
    server('{"sum":1}');
    expect(await http.get(address)).toEqual({ sum: 1 });
    expect(await http.get(address, {}, 'text')).toBe('{"sum":1}');
    expect(await (await http.get<Blob>(address, {}, 'blob')).text()).toBe('{"sum":1}');
    server('{"sum":null,"list":[null,{"left":null,"id":1}]}');
    expect(await http.get(address)).toStrictEqual({ list: [null, { id: '1' }] });
    server('{"curr_code":840,"codeE164": 7, "sum":1,"paid":2,"text":"\\"id\\":3","bankId":"05"}');
    expect(await http.get(address)).toEqual({
      ...{ curr_code: '840', codeE164: '7', sum: 1, paid: 2, text: '"id":3', bankId: '05' },
    });
    server('Ведутся работы');
    expect(await http.post(address, {})).toBe('Ведутся работы');
  });

  it('gives the whole answer to each operation that asks for it', async () => {
    server('{"a":1}', 200, { PasswordExpired: 'true' });
    const whole = [
      await http.get(address, {}, 'json', 'response'),
      await http.post(address, {}, {}, 'json', 'response'),
      await http.put(address, {}, {}, 'json', 'response'),
      await http.delete(address, {}, 'json', 'response'),
    ];
    for (const answer of whole) {
      expect([answer.status, answer.header('passwordExpired'), answer.header('none'), answer.body]).toEqual([
        200,
        'true',
        null,
        { a: 1 },
      ]);
    }
  });

  it('fails with an HttpAnswer, whose body is text even where a file was asked for', async () => {
    server('{"errorText":"Нет прав"}', 401, { 'WWW-Authenticate': 'SP Digest realm="bank"' });
    for (const kind of ['json', 'text', 'blob'] as const) {
      const failure = await failureOf(http.get(address, {}, kind));
      expect([failure.status, failure.header('WWW-AUTHENTICATE'), failure.body]).toEqual([
        401,
        'SP Digest realm="bank"',
        { errorText: 'Нет прав' },
      ]);
    }
  });

  it('tells when no answer came', async () => {
    vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
    const failure = await failureOf(http.get(address));
    expect(failure.status).toBeLessThanOrEqual(0);
    expect(failure.header('www-authenticate')).toBeNull();
  });

  it("takes a gateway's HTML page for a failure, whatever its status", async () => {
    const page = '\n<!DOCTYPE html><h1>Технические работы</h1>';
    for (const status of [200, 401, 502]) {
      server(page, status, { 'Content-Type': 'text/html', 'X-By': 'gateway' });
      for (const kind of ['json', 'blob'] as const) {
        const failure = await failureOf(http.post(address, {}, {}, kind));
        expect([failure.status, failure.header('x-by'), failure.body]).toEqual([status, 'gateway', unreadable]);
      }
    }
    server('{"amount":"39');
    expect((await failureOf(http.get(address))).body).toBe(unreadable);
    server(page, 200, { 'Content-Type': 'text/html', 'Content-Disposition': 'attachment; filename=letter.html' });
    expect(await http.get(address, {}, 'text')).toBe(page);
    expect(await (await http.get<Blob>(address, {}, 'blob')).text()).toBe(page);
  });

  it('encodes each body by its own type, whatever was sent before', async () => {
    const fetch = server('{}');
    const form = new FormData();
    form.append('id', '7');
    form.append('file', new File(['скан'], 'scan.png', { type: 'image/png' }));
    await http.post(address, form);
    await http.post(address, 'MTIzNA==');
    await http.put(address, { id: 7 });
    await http.put(address);
    const sent = fetch.mock.calls.map(([, init]) => init!);
    const file = (sent[0].body as FormData).get('file') as File;
    expect([(sent[0].body as FormData).get('id'), file.name, file.type, await file.text()]).toEqual([
      '7',
      'scan.png',
      'image/png',
      'скан',
    ]);
    expect(sent.slice(1).map(({ body }) => body)).toEqual(['MTIzNA==', '{"id":7}', undefined]);
    expect(new Headers(sent[2].headers).get('content-type')).toBe('application/json');
  });
});

it('keeps the status of a failure below HTTP, such as a refused certificate', async () => {
  vi.spyOn(pinnedHttp, 'request').mockRejectedValue({ status: -2, error: 'TLS' } satisfies NativeFailure);
  await expect(new NativeHttpAdapter().get(address)).rejects.toMatchObject({ status: -2, body: 'TLS' });
});
