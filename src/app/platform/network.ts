import { Network, type ConnectionStatus } from '@capacitor/network';
import { defer, filter, first, map, merge, share, startWith, switchMap, timer } from 'rxjs';
import { pluginEvents } from './plugin-events';

const askAgainMs = 2000;

/** Android calls a phone connected only when it reaches its maker's servers, which says nothing about the bank. */
const hasConnection = ({ connectionType }: ConnectionStatus): boolean => connectionType !== 'none';

const isOnline = async (): Promise<boolean> => hasConnection(await Network.getStatus());

/** After a long rest Android may still keep the app from the network, and doesn't tell when it no longer does. */
const back$ = timer(askAgainMs, askAgainMs).pipe(
  filter(() => !document.hidden),
  switchMap(isOnline),
  first(Boolean),
  share(),
);

export const network = {
  isOnline,

  /**
   * True: online. Begins with false where there is no network, and with nothing otherwise. One state may be reported
   * several times in a row.
   */
  changes$: merge(
    defer(isOnline).pipe(filter((online) => !online)),
    pluginEvents<ConnectionStatus>((listener) => Network.addListener('networkStatusChange', listener)).pipe(
      map(hasConnection),
    ),
  ).pipe(switchMap((online) => (online ? [true] : back$.pipe(startWith(false))))),
};
