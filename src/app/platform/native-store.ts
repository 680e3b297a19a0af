import { Preferences } from '@capacitor/preferences';
import { isNativeBridgeAvailable } from './native';

/**
 * Earlier versions of the app kept their flags in this group. In a browser the group would mix its keys with all
 * others.
 */
const ready = isNativeBridgeAvailable() ? Preferences.configure({ group: 'NativeStorage' }) : Promise.resolve();

/** The phone's plain key-value store. Values are JSON. */
export const nativeStore = {
  async get(key: string): Promise<unknown> {
    await ready;
    const { value } = await Preferences.get({ key });
    if (value === null) return undefined;
    try {
      return JSON.parse(value);
    } catch {
      return value;
    }
  },

  async set(key: string, value: unknown): Promise<void> {
    await ready;
    await Preferences.set({ key, value: JSON.stringify(value ?? null) });
  },

  async remove(key: string): Promise<void> {
    await ready;
    await Preferences.remove({ key });
  },

  async keys(): Promise<string[]> {
    await ready;
    return (await Preferences.keys()).keys;
  },
};
