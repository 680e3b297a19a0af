import { CapacitorException } from '@capacitor/core';
import { fromBase64, toBase64 } from './base64';
import type { FormPart, NativeFailure, PinnedHttpPlugin } from './pinned-http';

/** The pinned client simulated in a browser, where the browser's own certificate check applies. */
export const pinnedHttpInBrowser: PinnedHttpPlugin = {
  async request({ method, url, headers, data, serializer, responseType }) {
    let response: Response;
    try {
      response = await fetch(url, {
        method: method.toUpperCase(),
        headers:
          serializer === 'json' && data !== undefined ? { 'Content-Type': 'application/json', ...headers } : headers,
        body:
          serializer === 'multipart'
            ? form(data as FormPart[])
            : serializer === 'utf8'
              ? (data as string)
              : data === undefined
                ? undefined
                : JSON.stringify(data),
      });
    } catch (error) {
      throw failure({ status: -1, error: String(error) });
    }
    const answer = { status: response.status, headers: Object.fromEntries(response.headers) };
    if (!response.ok) throw failure({ ...answer, error: await response.text() });
    return { ...answer, data: responseType === 'blob' ? await toBase64(await response.blob()) : await response.text() };
  },

  setServerTrustMode: () => Promise.resolve(),
};

const failure = (data: NativeFailure): Error => new CapacitorException(data.error, undefined, { ...data });

function form(parts: readonly FormPart[]): FormData {
  const data = new FormData();
  for (const { name, value, file } of parts) {
    if (file) data.append(name, fromBase64(value, file.type), file.name);
    else data.append(name, value);
  }
  return data;
}
