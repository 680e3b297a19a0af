import { App, type URLOpenListenerEvent } from '@capacitor/app';
import { Subject, map, merge } from 'rxjs';
import { pluginEvents } from './plugin-events';

export interface DeepLink {
  /** The whole link as it came. */
  readonly url: string;
  readonly host: string;
  /** With its leading slash. */
  readonly path: string;
  readonly queryString: string;
}

/** The incoming links simulated in a browser. */
export const linksInBrowser$ = new Subject<string>();

/** Parsed by hand: in older web views `URL` finds no host in a link with the bank's own scheme. */
export function readLink(url: string): DeepLink {
  const [, host = '', path = '', queryString = ''] =
    url.match(/^[a-z][\w+.-]*:\/\/([^/?#]*)([^?#]*)(?:\?([^#]*))?/i) ?? [];
  return { url, host, path, queryString };
}

/** Links that open the app, the one that started it included. */
export const deepLinks$ = merge(
  pluginEvents<URLOpenListenerEvent>((listener) => App.addListener('appUrlOpen', listener)).pipe(map(({ url }) => url)),
  linksInBrowser$,
).pipe(map(readLink));
