import { KeychainAccess, SecureStorage } from '@aparajita/capacitor-secure-storage';
import { AppLauncher } from '@capacitor/app-launcher';
import { firstValueFrom } from 'rxjs';
import { appState } from './app-state';
import { biometrics } from './biometrics';
import { isIos } from './native';
import { deviceNotSecure, type SecureStorePlugin } from './secure-store';

export const secureStoreOnPhone: SecureStorePlugin = {
  async open({ name }) {
    // A push may have been tapped on the lock screen. To a keychain that is still shut the customer would be unknown.
    if (isIos()) await appState.becomesActive();
    if (!(await biometrics.isDeviceSecure())) throw new Error(deviceNotSecure);
    await SecureStorage.setKeyPrefix(`${name}/`);
    // Any other access would let the values travel in the phone's backups.
    await SecureStorage.setDefaultKeychainAccess(KeychainAccess.whenPasscodeSetThisDeviceOnly);
  },

  isReady: () => Promise.resolve({ value: true }),

  get: async ({ key }) => ({ value: await SecureStorage.getItem(key) }),
  set: ({ key, value }) => SecureStorage.setItem(key, value),
  remove: ({ key }) => SecureStorage.removeItem(key),
  // On Android also names without a value: the phone makes the key first, and the write may fail.
  keys: async () => ({ keys: await SecureStorage.keys() }),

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
