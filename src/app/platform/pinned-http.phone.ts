import { cordovaPlugins } from './cordova';
import type { NativeAnswer, NativeFailure, PinnedHttpPlugin } from './pinned-http';

/** What is used of cordova-plugin-advanced-http. */
interface HttpPlugin {
  sendRequest(
    url: string,
    options: object,
    succeed: (answer: Omit<NativeAnswer, 'data'> & { data?: NativeAnswer['data'] | null }) => void,
    fail: (failure: Omit<NativeFailure, 'error'> & { error?: unknown }) => void,
  ): void;
  setServerTrustMode(mode: string, succeed: () => void, fail: (reason: unknown) => void): void;
  clearCookies(): void;
}

const plugin = cordovaPlugins<{ plugin: { http: HttpPlugin } }>().then(({ plugin: { http } }) => {
  // It keeps them in the local storage, over a restart.
  http.clearCookies();
  return http;
});

export const pinnedHttpOnPhone: PinnedHttpPlugin = {
  async request({ method, url, headers, data, responseType }) {
    const http = await plugin;
    const asIs = typeof data === 'string' || data instanceof FormData;
    const options = {
      method,
      // JSON goes as a text: an iPhone would make 1234.5599999999999 of the number 1234.56.
      serializer: data instanceof FormData ? 'multipart' : 'utf8',
      data: asIs ? data : (JSON.stringify(data) ?? ''),
      headers: asIs ? { ...headers } : { 'Content-Type': 'application/json', ...headers },
      responseType: responseType === 'blob' ? 'blob' : 'text',
    };
    return new Promise((resolve, reject) => {
      const fail = ({ status, headers, error }: Partial<Omit<NativeFailure, 'error'>> & { error?: unknown }): void =>
        reject({
          status: status ?? -1,
          headers,
          error: typeof error === 'string' ? error : '',
        } satisfies NativeFailure);
      try {
        http.sendRequest(
          url,
          options,
          // An empty body comes as nothing.
          ({ status, headers, data }) =>
            resolve({
              status,
              headers,
              data: data ?? (responseType === 'blob' ? new Blob([], { type: headers['content-type'] }) : ''),
            }),
          fail,
        );
      } catch (error) {
        fail({ error: String(error) });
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
    (await plugin).clearCookies();
  },
};
