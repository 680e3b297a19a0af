import { Clipboard } from '@capacitor/clipboard';
import { appState } from './app-state';
import { isIos, isNativeBridgeAvailable } from './native';

const secretLifetimeMs = 60_000;

let secret = '';
let timer: ReturnType<typeof setTimeout> | undefined;

export const clipboard = {
  async write(text: string): Promise<void> {
    await Clipboard.write({ string: text });
    secret = '';
  },

  /** Copies a secret, which stays in the clipboard for a minute or until `forgetSecret`. */
  async writeSecret(text: string): Promise<void> {
    await clipboard.write(text);
    secret = text;
    clearTimeout(timer);
    timer = setTimeout(() => void clipboard.forgetSecret(), secretLifetimeMs);
  },

  async forgetSecret(): Promise<void> {
    // The customer may still be pasting it elsewhere. Until the app is active, an iPhone shows it an empty clipboard.
    if (secret && isNativeBridgeAvailable() && isIos() && !(await appState.isActive())) return clipboard.forgetSecret();
    const copied = secret;
    if (!copied) return;
    if (await holdsOther(copied)) {
      // Not looked at again: an iPhone asks the customer each time.
      if (secret === copied) secret = '';
      return;
    }
    try {
      await clipboard.write('');
    } catch {
      // Browsers refuse to write to the clipboard while another window has the focus.
      window.addEventListener('focus', () => void clipboard.forgetSecret(), { once: true });
    }
  },
};

/**
 * Whether the customer has copied something else since. Not checked in a browser, which would ask for permission. An
 * iPhone lets the app read what it has copied itself; what can't be read there is another app's.
 */
async function holdsOther(text: string): Promise<boolean> {
  if (!isNativeBridgeAvailable()) return false;
  const held = await Clipboard.read().catch(() => undefined);
  return held?.value ? held.value !== text : isIos();
}
