import { beforeAll, expect, it, vi } from 'vitest';
import type { NativeRequest } from './pinned-http';

type Answered = (answer: unknown) => void;

const http = {
  sendRequest: vi.fn<(url: string, options: object, succeed: Answered, fail: Answered) => unknown>(),
  abort: vi.fn<(request: number) => void>(),
  clearCookies: () => undefined,
};
const smsRetriever = { startWatching: vi.fn<(receive: Answered, fail: Answered) => void>() };

const ready = () => document.dispatchEvent(new Event('deviceready'));

beforeAll(() => Object.assign(window, { cordova: { plugin: { http }, plugins: { smsRetriever } } }));

/** The halves that speak to the plug-ins are loaded on a phone alone. */
async function send(request: Partial<NativeRequest>) {
  const { pinnedHttpOnPhone } = await import('./pinned-http.phone');
  ready();
  return pinnedHttpOnPhone.request({ method: 'post', url: 'https://bank.example/api', ...request });
}

it.each([
  [{ sum: 1234.56 }, 'utf8', '{"sum":1234.56}', 'application/json'],
  [undefined, 'utf8', '', 'application/json'],
  ['MTIzNA==', 'utf8', 'MTIzNA==', undefined],
  [new FormData(), 'multipart', expect.any(FormData), undefined],
])('sends %j so that no phone changes or refuses it', async (data, serializer, sent, type) => {
  http.sendRequest.mockImplementation((_url, _options, succeed) => succeed({ status: 200, headers: {}, data: '{}' }));
  await send({ data, responseType: 'json' });
  const options = http.sendRequest.mock.lastCall![1];
  expect(options).toMatchObject({ serializer, data: sent, responseType: 'text' });
  expect((options as { headers: Record<string, string> }).headers['Content-Type']).toBe(type);
});

it('an empty file is a file', async () => {
  const headers = { 'content-type': 'text/csv' };
  http.sendRequest.mockImplementation((_url, _options, succeed) => succeed({ status: 200, headers, data: null }));
  const { data } = await send({ responseType: 'blob' });
  expect([(data as Blob).size, (data as Blob).type]).toEqual([0, 'text/csv']);
});

it('a plug-in that throws is a failed request', async () => {
  http.sendRequest.mockImplementation(() => {
    throw new Error('invalid header');
  });
  await expect(send({})).rejects.toMatchObject({ status: -1 });
});

it('a file that can no longer be read is a failed request', async () => {
  http.sendRequest.mockClear();
  const scan = new File(['скан'], 'скан.png');
  scan.slice = () => Object.assign(new Blob(), { arrayBuffer: () => Promise.reject(new Error('gone')) });
  const data = new FormData();
  data.append('file', scan);
  await expect(send({ data })).rejects.toMatchObject({ status: -1 });
  expect(http.sendRequest).not.toHaveBeenCalled();
});

it('files go one after another, also after one that has failed, or stands still on Android', async () => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android');
  vi.useFakeTimers();
  const failures: Answered[] = [];
  http.sendRequest.mockReset().mockImplementation((_url, _options, _succeed, fail) => failures.push(fail));
  const sent = [1, 2, 3].map(() => send({ data: new FormData() }).catch((error: unknown) => error));
  await vi.waitFor(() => expect(failures).toHaveLength(1));
  void send({});
  await vi.waitFor(() => expect(failures, 'what holds no file doesn’t wait').toHaveLength(2));
  failures[0]({ status: 500 });
  await sent[0];
  await vi.waitFor(() => expect(failures).toHaveLength(3));
  await vi.advanceTimersByTimeAsync(300_000);
  expect(failures).toHaveLength(4);
  expect(await sent[1]).toMatchObject({ status: -1 });
  expect(http.abort.mock.calls, 'it went out third').toEqual([[3]]);
  vi.useRealTimers();
});

it('waits for SMS again after each one and after each time-out, until it is stopped', async () => {
  const { smsReceiverOnPhone } = await import('./sms.phone');
  const seen: string[] = [];
  await smsReceiverOnPhone.addListener('message', ({ body }) => seen.push(body));
  const started = smsReceiverOnPhone.start();
  ready();
  await started;
  const watch = smsRetriever.startWatching;
  watch.mock.lastCall![1]('TIMEOUT');
  watch.mock.lastCall![0]({ Message: 'Код 1234' });
  expect([watch.mock.calls.length, seen]).toEqual([3, ['Код 1234']]);
  await smsReceiverOnPhone.stop();
  watch.mock.lastCall![0]({ Message: 'Код 5678' });
  expect([watch.mock.calls.length, seen]).toEqual([3, ['Код 1234']]);
});
