import { registerPlugin } from '@capacitor/core';

interface SecureStorePlugin {
  open(options: { name: string }): Promise<void>;
  get(options: { name: string; key: string }): Promise<{ value: string }>;
  set(options: { name: string; key: string; value: string }): Promise<void>;
  remove(options: { name: string; key: string }): Promise<void>;
  keys(options: { name: string }): Promise<{ keys: string[] }>;
  clear(options: { name: string }): Promise<void>;
  isDeviceSecure(): Promise<{ value: boolean }>;
  openSecuritySettings(): Promise<void>;
}

const SecureStore = registerPlugin<SecureStorePlugin>('SecureStore');
export type { SecureStorePlugin };
export { SecureStore };
