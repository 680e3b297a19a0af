import { registerPlugin } from '@capacitor/core';
import { fromBase64, toBase64 } from './base64';

type TrustMode = 'pinned' | 'default';

export interface NativeRequest {
  readonly method: 'get' | 'post' | 'put' | 'delete';
  readonly url: string;
  readonly headers?: Readonly<Record<string, string>>;
  /** A text, a form, or anything that goes as JSON. */
  readonly data?: unknown;
  readonly responseType?: 'json' | 'text' | 'blob';
}

export interface NativeAnswer {
  readonly status: number;
  /** Names in lower case. */
  readonly headers: Readonly<Record<string, string>>;
  /** The text, or the file that was asked for. */
  readonly data: string | Blob;
}

export interface NativeFailure {
  /** Negative: no answer came. */
  readonly status: number;
  readonly error: string;
  readonly headers?: NativeAnswer['headers'];
}

/** The server's certificate was refused. */
export const tlsRefused = -2;

/** What crosses the bridge is JSON: files travel as Base64. */
export interface FormPart {
  readonly name: string;
  readonly value: string;
  readonly file?: { readonly name: string; readonly type: string };
}

export interface PinnedHttpPlugin {
  /** A failure carries a `NativeFailure` as its data. */
  request(
    options: Omit<NativeRequest, 'data'> & {
      serializer: 'json' | 'utf8' | 'multipart';
      data?: unknown;
    },
  ): Promise<{ status: number; headers: NativeAnswer['headers']; data: string }>;
  setServerTrustMode(options: { mode: TrustMode }): Promise<void>;
}

const PinnedHttp = registerPlugin<PinnedHttpPlugin>('PinnedHttp', {
  web: () => import('./pinned-http.browser').then((m) => m.pinnedHttpInBrowser),
});

export const pinnedHttp = {
  /** Fails with a `NativeFailure`. */
  async request(request: NativeRequest): Promise<NativeAnswer> {
    const { data } = request;
    const isForm = data instanceof FormData;
    try {
      const answer = await PinnedHttp.request({
        ...request,
        serializer: isForm ? 'multipart' : typeof data === 'string' ? 'utf8' : 'json',
        data: isForm ? await parts(data) : data,
      });
      if (request.responseType !== 'blob') return answer;
      return { ...answer, data: fromBase64(answer.data, answer.headers['content-type']) };
    } catch (error) {
      const { data: failure, message } = error as { data?: NativeFailure; message?: string };
      throw failure ?? ({ status: -1, error: message ?? '' } satisfies NativeFailure);
    }
  },

  /** Pinned: only servers with a packaged certificate; default: whoever the phone trusts. */
  setServerTrustMode: (mode: TrustMode): Promise<void> => PinnedHttp.setServerTrustMode({ mode }),
};

function parts(form: FormData): Promise<FormPart[]> {
  return Promise.all(
    [...form].map(async ([name, value]) =>
      typeof value === 'string'
        ? { name, value }
        : { name, value: await toBase64(value), file: { name: value.name, type: value.type } },
    ),
  );
}
