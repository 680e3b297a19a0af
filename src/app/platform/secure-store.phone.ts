import { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage';
import { AppLauncher } from '@capacitor/app-launcher';
import { firstValueFrom } from 'rxjs';
import { appState } from './app-state';
import { biometrics } from './biometrics';
import { isIos } from './native';
import { deviceNotSecure, type SecureStorePlugin } from './secure-store';

/**
 * An iPhone tells its keys by reading all that the app keeps, and so asks for the finger or face that guards the PIN. It
 * isn't asked: the names of all keys that were ever used are kept beside them.
 */
const namesKey = 'keys';
const names = new Set<string>();

async function usedOnIphone(): Promise<string[]> {
  const used = JSON.parse((await SecureStorage.getItem(namesKey)) ?? '[]') as string[];
  for (const key of used) names.add(key);
  return used;
}

async function keysOfIphone(): Promise<string[]> {
  const used = await usedOnIphone();
  const values = await Promise.all(used.map((key) => SecureStorage.getItem(key)));
  return used.filter((_, index) => values[index] !== null);
}

export const secureStoreOnPhone: SecureStorePlugin = {
  async open({ name }) {
    if (!(await biometrics.isDeviceSecure())) throw new Error(deviceNotSecure);
    await SecureStorage.setKeyPrefix(`${name}/`);
    // Any other access would let the values travel in the phone's backups.
    await SecureStorage.setDefaultKeychainAccess(KeychainAccess.whenPasscodeSetThisDeviceOnly);
  },

  isReady: () => Promise.resolve({ value: true }),

  async get({ key }) {
    const value = await SecureStorage.getItem(key);
    if (value === null) throw new Error('no such key');
    return { value };
  },

  async set({ key, value }) {
    await SecureStorage.setItem(key, value);
    if (!isIos() || (await usedOnIphone()).includes(key)) return;
    names.add(key);
    await SecureStorage.setItem(namesKey, JSON.stringify([...names]));
  },

  remove: ({ key }) => SecureStorage.removeItem(key),
  keys: async () => ({ keys: await (isIos() ? keysOfIphone() : SecureStorage.keys()) }),
  async clear() {
    // An iPhone keeps both when the app is deleted, and would ask for a finger if the PIN still lay there.
    await biometrics.forget().catch(() => undefined);
    await SecureStorage.clear();
  },
  isDeviceSecure: async () => ({ value: await biometrics.isDeviceSecure() }),

  async openSecuritySettings() {
    const back = firstValueFrom(appState.resume$);
    const url = isIos() ? 'app-settings:' : 'android.settings.SECURITY_SETTINGS';
    const { completed } = await AppLauncher.openUrl({ url });
    if (!completed) throw new Error('The settings did not open.');
    await back;
  },
};
