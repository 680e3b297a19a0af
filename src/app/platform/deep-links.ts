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

/** Links that a browser plays; it has none of its own. */
export const linksInBrowser$ = new Subject<string>();

/** By hand: `URL` finds no host in addresses with a scheme of the bank's own, except in new web views. */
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
