import { Network, type ConnectionStatus } from '@capacitor/network';
import { map } from 'rxjs';
import { pluginEvents } from './plugin-events';

/** Android calls a phone connected only when it reaches its maker's servers, which says nothing about the bank. */
const hasConnection = ({ connectionType }: ConnectionStatus): boolean => connectionType !== 'none';

export const network = {
  isOnline: async (): Promise<boolean> => hasConnection(await Network.getStatus()),

  /** True: online. One state may be reported several times in a row. */
  changes$: pluginEvents<ConnectionStatus>((listener) => Network.addListener('networkStatusChange', listener)).pipe(
    map(hasConnection),
  ),
};
