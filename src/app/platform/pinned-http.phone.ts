import { CapacitorCookies } from '@capacitor/core';
import { cordovaPlugins } from './cordova';
import { isAndroid } from './native';
import { tlsRefused, type NativeAnswer, type NativeFailure, type PinnedHttpPlugin } from './pinned-http';

type Answer = Omit<NativeAnswer, 'data'> & { readonly data?: NativeAnswer['data'] | null };
type Failure = Omit<NativeFailure, 'error'> & { readonly error?: unknown };

/** What is used of cordova-plugin-advanced-http. */
interface HttpPlugin {
  sendRequest(url: string, options: object, succeed: (answer: Answer) => void, fail: (failure: Failure) => void): void;
  setServerTrustMode(mode: string, succeed: () => void, fail: (reason: unknown) => void): void;
  clearCookies(): void;
}

const plugin = cordovaPlugins<{ plugin: { http: HttpPlugin } }>().then(async ({ plugin: { http } }) => {
  await clearCookies(http);
  return http;
});

/** They outlast a restart: the client keeps them in the local storage, and Android beside those of the web view. */
async function clearCookies(http: HttpPlugin): Promise<void> {
  http.clearCookies();
  if (isAndroid()) await CapacitorCookies.clearAllCookies().catch(() => undefined);
}

/**
 * When a connection that has served before breaks off, Android sends the request again by itself, a payment too. So each
 * connection serves once, as on an iPhone.
 */
const once = isAndroid() ? { Connection: 'close' } : {};

export const pinnedHttpOnPhone: PinnedHttpPlugin = {
  async request({ method, url, headers, data, responseType }) {
    const http = await plugin;
    const asIs = typeof data === 'string' || data instanceof FormData;
    const options = {
      method,
      // JSON goes as a text: an iPhone would make 1234.5599999999999 of the number 1234.56.
      serializer: data instanceof FormData ? 'multipart' : 'utf8',
      data: asIs ? data : (JSON.stringify(data) ?? ''),
      headers: { ...(!asIs && { 'Content-Type': 'application/json' }), ...headers, ...once },
      responseType: responseType === 'blob' ? 'blob' : 'text',
    };
    return new Promise((resolve, reject) => {
      const succeed = ({ status, headers, data }: Answer): void => {
        const nothing = responseType === 'blob' ? new Blob([], { type: headers['content-type'] }) : '';
        resolve({ status, headers, data: data ?? nothing });
      };
      try {
        http.sendRequest(url, options, succeed, (failure) => reject(read(failure)));
      } catch (error) {
        reject(read({ status: -1, error: String(error) }));
      }
    });
  },

  async setServerTrustMode({ mode }) {
    const http = await plugin;
    return new Promise((resolve, reject) =>
      http.setServerTrustMode(mode, resolve, (reason) => reject(new Error(String(reason)))),
    );
  },

  async clearCookies() {
    await clearCookies(await plugin);
  },
};

function read({ status, headers, error }: Failure): NativeFailure {
  const text = typeof error === 'string' ? error : '';
  // Android calls it a refused certificate, too, when a connection breaks off.
  const brokeOff = status === tlsRefused && /I\/O error|connection (reset|closed)|broken pipe/i.test(text);
  return { status: brokeOff ? -1 : status, headers, error: text };
}
