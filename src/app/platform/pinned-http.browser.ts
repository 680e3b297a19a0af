import type { NativeFailure, PinnedHttpPlugin } from './pinned-http';

/** The pinned client simulated in a browser, where the browser's own certificate check applies. */
export const pinnedHttpInBrowser: PinnedHttpPlugin = {
  async request({ method, url, headers, data, responseType }) {
    const asIs = data === undefined || typeof data === 'string' || data instanceof FormData;
    let response: Response;
    try {
      response = await fetch(url, {
        method: method.toUpperCase(),
        headers: asIs ? headers : { 'Content-Type': 'application/json', ...headers },
        body: asIs ? data : JSON.stringify(data),
      });
    } catch (error) {
      throw { status: -1, error: String(error) } satisfies NativeFailure;
    }
    const answer = { status: response.status, headers: Object.fromEntries(response.headers) };
    if (!response.ok) throw { ...answer, error: await response.text() } satisfies NativeFailure;
    return { ...answer, data: await (responseType === 'blob' ? response.blob() : response.text()) };
  },

  setServerTrustMode: () => Promise.resolve(),
  clearCookies: () => Promise.resolve(),
};
