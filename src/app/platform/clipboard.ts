import { Clipboard } from '@capacitor/clipboard';
import { isIos, isNativeBridgeAvailable } from './native';

const secretLifetimeMs = 60_000;

let secret = '';
let timer: ReturnType<typeof setTimeout> | undefined;

export const clipboard = {
  async write(text: string): Promise<void> {
    await Clipboard.write({ string: text });
    secret = '';
  },

  /** Copies a secret, which stays in the clipboard for a minute or until `forgetSecret`, on an iPhone always a minute. */
  async writeSecret(text: string): Promise<void> {
    // By this label a phone knows a secret: Android shows no preview of it, and an iPhone forgets it by itself.
    await Clipboard.write({ string: text, label: 'secret' });
    // If the app looked whether it is still there, an iPhone would ask the customer.
    if (isNativeBridgeAvailable() && isIos()) return;
    secret = text;
    clearTimeout(timer);
    timer = setTimeout(() => void clipboard.forgetSecret(), secretLifetimeMs);
  },

  async forgetSecret(): Promise<void> {
    const copied = secret;
    if (!copied) return;
    if (await holdsOther(copied)) {
      // Not looked at again: Android tells the customer each time.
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

/** Whether the customer has copied something else since. Not checked in a browser, which would ask for permission. */
async function holdsOther(text: string): Promise<boolean> {
  if (!isNativeBridgeAvailable()) return false;
  const held = await Clipboard.read().catch(() => undefined);
  return !!held?.value && held.value !== text;
}
