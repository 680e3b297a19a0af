import { Capacitor } from '@capacitor/core';

/** Whether the pages run inside the phone's shell, beside its plug-ins. */
export const isNativeBridgeAvailable = (): boolean => Capacitor.isNativePlatform();

/** The operating system; in a browser, that of the phone the browser runs on. */
function system(): string {
  if (isNativeBridgeAvailable()) return Capacitor.getPlatform();
  if (/iPad|iPhone|iPod/.test(navigator.userAgent)) return 'ios';
  return /Android/i.test(navigator.userAgent) ? 'android' : 'web';
}

export const isIos = (): boolean => system() === 'ios';
export const isAndroid = (): boolean => system() === 'android';

/**
 * The half of a contract that speaks to the plug-ins, as `registerPlugin` takes it. It is loaded on a phone alone. Early
 * calls ask for it several times: what has a state must be one object.
 */
export const onPhone = <T>(half: () => Promise<T>): Partial<Record<'android' | 'ios', () => Promise<T>>> => ({
  android: half,
  ios: half,
});
