import { Network, type ConnectionStatus } from '@capacitor/network';
import { map } from 'rxjs';
import { pluginEvents } from './plugin-events';

export const network = {
  isOnline: async (): Promise<boolean> => (await Network.getStatus()).connected,

  /** True: online. One state may be reported several times in a row. */
  changes$: pluginEvents<ConnectionStatus>((listener) => Network.addListener('networkStatusChange', listener)).pipe(
    map(({ connected }) => connected),
  ),
};
