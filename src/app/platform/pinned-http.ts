import { registerPlugin } from '@capacitor/core';
import { onPhone } from './native';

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

export interface PinnedHttpPlugin {
  /** Fails with a `NativeFailure`. */
  request(request: NativeRequest): Promise<NativeAnswer>;
  setServerTrustMode(options: { mode: TrustMode }): Promise<void>;
  clearCookies(): Promise<void>;
}

const PinnedHttp = registerPlugin<PinnedHttpPlugin>('PinnedHttp', {
  web: () => import('./pinned-http.browser').then((m) => m.pinnedHttpInBrowser),
  ...onPhone(() => import('./pinned-http.phone').then((m) => m.pinnedHttpOnPhone)),
});

/** The phone's answer to the last trust mode: nothing leaves before it, nor after a refusal. */
let trust: Promise<void> | undefined;

export const pinnedHttp = {
  /** Fails with a `NativeFailure`. */
  async request(request: NativeRequest): Promise<NativeAnswer> {
    try {
      await (trust ?? pinnedHttp.setServerTrustMode('pinned'));
    } catch (error) {
      throw { status: tlsRefused, error: String(error) } satisfies NativeFailure;
    }
    return PinnedHttp.request(request);
  },

  /** Pinned: only servers with a packaged certificate; default: whoever the phone trusts. */
  setServerTrustMode: (mode: TrustMode): Promise<void> => (trust = PinnedHttp.setServerTrustMode({ mode })),

  /** Nothing could be done about a failure. */
  clearCookies: (): Promise<void> => PinnedHttp.clearCookies().catch(() => undefined),
};
