import { registerPlugin } from '@capacitor/core';
import { onPhone } from './native';

/** The failure of a phone without a screen lock. */
export const deviceNotSecure = 'Device is not secure';

export interface SecureStorePlugin {
  open(options: { name: string }): Promise<void>;
  isReady(): Promise<{ value: boolean }>;
  get(options: { key: string }): Promise<{ value: string | null }>;
  set(options: { key: string; value: string }): Promise<void>;
  remove(options: { key: string }): Promise<void>;
  keys(): Promise<{ keys: string[] }>;
  clear(): Promise<void>;
  isDeviceSecure(): Promise<{ value: boolean }>;
  openSecuritySettings(): Promise<void>;
}

const prefix = 'secure/';

/** A browser has no keystore: what it keeps lies open in its local storage. */
const SecureStore = registerPlugin<SecureStorePlugin>('SecureStore', {
  web: {
    open: () => Promise.resolve(),
    isReady: () => Promise.resolve({ value: true }),
    get: async ({ key }: { key: string }) => ({ value: localStorage.getItem(prefix + key) }),
    set: async ({ key, value }: { key: string; value: string }) => localStorage.setItem(prefix + key, value),
    remove: async ({ key }: { key: string }) => localStorage.removeItem(prefix + key),
    keys: async () => ({ keys: ownKeys().map((key) => key.slice(prefix.length)) }),
    clear: async () => ownKeys().forEach((key) => localStorage.removeItem(key)),
    isDeviceSecure: () => Promise.resolve({ value: true }),
    openSecuritySettings: () => Promise.resolve(),
  } satisfies SecureStorePlugin,
  ...onPhone(() => import('./secure-store.phone').then((m) => m.secureStoreOnPhone)),
});

const ownKeys = (): string[] => Object.keys(localStorage).filter((key) => key.startsWith(prefix));

/** Texts under the phone's keystore, which is open only while the phone has a screen lock. */
export const secureStore = {
  /** Fails with the message `deviceNotSecure` on a phone without a screen lock. */
  open: (name: string): Promise<void> => SecureStore.open({ name }),
  /** An opened store may need a moment before it takes values. */
  isReady: async (): Promise<boolean> => (await SecureStore.isReady()).value,
  /** Null when there is no such key; an iPhone says the same while its keychain is shut. */
  get: async (key: string): Promise<string | null> => (await SecureStore.get({ key })).value,
  set: (key: string, value: string): Promise<void> => SecureStore.set({ key, value }),
  remove: (key: string): Promise<void> => SecureStore.remove({ key }),
  /** An iPhone reads every value for it, and so asks for the finger or face that guards the PIN. */
  keys: async (): Promise<string[]> => (await SecureStore.keys()).keys,
  clear: (): Promise<void> => SecureStore.clear(),
  isDeviceSecure: async (): Promise<boolean> => (await SecureStore.isDeviceSecure()).value,
  /** Done when the customer comes back. */
  openSecuritySettings: (): Promise<void> => SecureStore.openSecuritySettings(),
};
