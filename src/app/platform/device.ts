import { registerPlugin } from '@capacitor/core';
import { Device } from '@capacitor/device';
import { onPhone } from './native';

interface UniqueDeviceIdPlugin {
  get(): Promise<{ id: string }>;
}

const storedAs = 'deviceId';

const UniqueDeviceId = registerPlugin<UniqueDeviceIdPlugin>('UniqueDeviceId', {
  web: {
    get: () => {
      const id = localStorage.getItem(storedAs) ?? crypto.randomUUID();
      localStorage.setItem(storedAs, id);
      return Promise.resolve({ id });
    },
  },
  ...onPhone(async () => ({ get: async () => ({ id: (await Device.getId()).identifier }) })),
});

export interface DeviceInfo {
  /** On iOS the maker's identifier, such as "iPhone16,2". */
  readonly model: string;
  readonly osVersion: string;
}

export const device = {
  info: (): Promise<DeviceInfo> => Device.getInfo(),

  /** The phone's permanent id. Without the permission to read it, the failure names "READ_PHONE_STATE". */
  uniqueId: async (): Promise<string> => (await UniqueDeviceId.get()).id,

  /** The id of this installation of the app. */
  uuid: async (): Promise<string> => (await Device.getId()).identifier,
};
