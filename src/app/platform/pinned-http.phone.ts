import { cordovaPlugins } from './cordova';
import { isAndroid } from './native';
import type { NativeAnswer, NativeFailure, NativeRequest, PinnedHttpPlugin } from './pinned-http';

type Answer = Omit<NativeAnswer, 'data'> & { readonly data?: NativeAnswer['data'] | null };
type Failure = Omit<NativeFailure, 'error'> & { readonly error?: unknown };

/** What is used of cordova-plugin-advanced-http. */
interface HttpPlugin {
  sendRequest(
    url: string,
    options: object,
    succeed: (answer: Answer) => void,
    fail: (failure: Failure) => void,
  ): number;
  abort(request: number): void;
  setServerTrustMode(mode: string, succeed: () => void, fail: (reason: unknown) => void): void;
  clearCookies(): void;
}

const plugin = cordovaPlugins<{ plugin: { http: HttpPlugin } }>().then(({ plugin: { http } }) => {
  // They outlast a restart.
  http.clearCookies();
  return http;
});

/**
 * When a connection that has served before breaks off, Android sends the request again by itself, a payment too. So each
 * connection serves once, as on an iPhone.
 */
const once = isAndroid() ? { Connection: 'close' } : {};

/** Android writes without a time-out: a file on a connection that stands still would hold up all later ones. */
const fileTimeoutMs = 300_000;

/** The plug-in holds a file some twenty times over as it sends it: several at once would end the app. */
let lastForm: Promise<unknown> = Promise.resolve();

export const pinnedHttpOnPhone: PinnedHttpPlugin = {
  request(request) {
    if (!(request.data instanceof FormData)) return send(request);
    const sent = lastForm.then(() => send(request));
    lastForm = sent.catch(() => undefined);
    return sent;
  },

  async setServerTrustMode({ mode }) {
    const http = await plugin;
    return new Promise((resolve, reject) =>
      http.setServerTrustMode(mode, resolve, (reason) => reject(new Error(String(reason)))),
    );
  },

  async clearCookies() {
    (await plugin).clearCookies();
  },
};

async function send({ method, url, headers, data, responseType }: NativeRequest): Promise<NativeAnswer> {
  const http = await plugin;
  const hasBody = method === 'post' || method === 'put';
  const asIs = typeof data === 'string' || data instanceof FormData;
  const options = {
    method,
    // JSON goes as a text: an iPhone would make 1234.5599999999999 of the number 1234.56.
    serializer: data instanceof FormData ? 'multipart' : 'utf8',
    data: asIs ? data : (JSON.stringify(data) ?? ''),
    headers: { ...(hasBody && !asIs && { 'Content-Type': 'application/json' }), ...headers, ...once },
    responseType: responseType === 'blob' ? 'blob' : 'text',
  };
  if (data instanceof FormData) await checkFiles(data);
  let timer: ReturnType<typeof setTimeout> | undefined;
  const answered = new Promise<NativeAnswer>((resolve, reject) => {
    const succeed = ({ status, headers, data }: Answer): void => {
      const nothing = responseType === 'blob' ? new Blob([], { type: headers['content-type'] }) : '';
      resolve({ status, headers, data: data ?? nothing });
    };
    try {
      const request = http.sendRequest(url, options, succeed, (failure) => reject(read(failure)));
      const giveUp = (): void => {
        reject(read({ status: -1 }));
        // If it is only slow, it would still reach the bank, beside the one that he sends in its place.
        http.abort(request);
      };
      if (isAndroid() && data instanceof FormData) timer = setTimeout(giveUp, fileTimeoutMs);
    } catch (error) {
      reject(read({ status: -1, error: String(error) }));
    }
  });
  return answered.finally(() => clearTimeout(timer));
}

/** The plug-in never answers about a file that can't be read, for instance because the phone had no room to hold it. */
async function checkFiles(form: FormData): Promise<void> {
  try {
    for (const value of form.values()) if (value instanceof Blob) await value.slice(0, 1).arrayBuffer();
  } catch (error) {
    throw read({ status: -1, error: String(error) });
  }
}

function read({ status, headers, error }: Failure): NativeFailure {
  return { status, headers, error: typeof error === 'string' ? error : '' };
}
