import { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage';
import { AppLauncher } from '@capacitor/app-launcher';
import { firstValueFrom } from 'rxjs';
import { appState } from './app-state';
import { biometrics } from './biometrics';
import { isIos } from './native';
import { deviceNotSecure, type SecureStorePlugin } from './secure-store';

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

  set: ({ key, value }) => SecureStorage.setItem(key, value),
  remove: ({ key }) => SecureStorage.removeItem(key),
  keys: async () => ({ keys: await SecureStorage.keys() }),
  async clear() {
    await SecureStorage.clear();
    // An iPhone keeps both when the app is deleted.
    await biometrics.forget().catch(() => undefined);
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
