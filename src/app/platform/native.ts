import { Capacitor } from '@capacitor/core';

/** Whether the pages run inside the phone's shell, beside its plug-ins. */
export const isNativeBridgeAvailable = (): boolean => Capacitor.isNativePlatform();

/** In a browser the phone it runs on counts. */
function system(): string {
  if (isNativeBridgeAvailable()) return Capacitor.getPlatform();
  if (/iPad|iPhone|iPod/.test(navigator.userAgent)) return 'ios';
  return /Android/i.test(navigator.userAgent) ? 'android' : 'web';
}

export const isIos = (): boolean => system() === 'ios';
export const isAndroid = (): boolean => system() === 'android';
