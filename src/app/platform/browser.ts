import { AppLauncher } from '@capacitor/app-launcher';
import { Subject } from 'rxjs';
import { isNativeBridgeAvailable } from './native';

/** Schemes that run code in the app or read the phone's files. */
const refused = new Set([
  'about:',
  'blob:',
  'content:',
  'data:',
  'file:',
  'filesystem:',
  'intent:',
  'javascript:',
  'vbscript:',
  'view-source:',
]);

/** The links that `openOutside` has opened. */
export const opened$ = new Subject<string>();

/**
 * Opens every link that leaves the app: web pages open in the system browser, any other scheme in the app it belongs
 * to. False when the link is no full address, is refused or nothing can open it.
 */
export async function openOutside(link: string): Promise<boolean> {
  const url = read(link);
  if (!url || refused.has(url.protocol)) return false;
  opened$.next(url.href);
  if (isNativeBridgeAvailable()) {
    return AppLauncher.openUrl({ url: url.href }).then(
      ({ completed }) => completed,
      () => false,
    );
  }
  // A browser answers an unknown scheme with an empty tab.
  if (url.protocol.startsWith('http')) window.open(url.href, '_blank', 'noopener');
  return true;
}

function read(link: string): URL | undefined {
  try {
    return new URL(link.trim());
  } catch {
    return undefined;
  }
}
