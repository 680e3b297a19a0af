import { Subject } from 'rxjs';
import { appState } from './app-state';
import { isNativeBridgeAvailable } from './native';
import { isSecureAddress } from './secure-address';

/** An external web page, shown over the app. */
export interface WebWindow {
  /**
   * Each address the window goes to, before it is loaded; an empty text for one that the app can't read. Completes when the
   * window closes, whoever closed it.
   */
  readonly addresses$: Subject<string>;
  close(): Promise<void>;
}

/** What is used of the plugin's window. */
interface PluginWindow {
  addEventListener(event: 'loadstart' | 'exit', listener: (event: { url: string }) => void): void;
  close(): void;
}

interface PluginHost {
  cordova: { InAppBrowser: { open(url: string, target: '_blank', options: string): PluginWindow } };
}

/** No address bar, but a close button: it is the only way out where a phone has no back key. */
const options = [
  'location=no',
  'toolbar=yes',
  'toolbarposition=top',
  'hidenavigationbuttons=yes',
  'footer=yes',
  'closebuttoncaption=Закрыть',
  'disallowoverscroll=no',
  // Another customer may have paid on this phone before.
  'clearcache=yes',
].join(',');

/** Fails for an address that is not secure. */
export async function openWebWindow(url: string): Promise<WebWindow> {
  if (!isSecureAddress(url)) throw new Error('Insecure address');
  const opened = await (isNativeBridgeAvailable() ? openOnPhone(url) : openInBrowser(url));
  appState.underWebPage$.next(true);
  opened.addresses$.subscribe({ complete: () => appState.underWebPage$.next(false) });
  return opened;
}

async function openOnPhone(url: string): Promise<WebWindow> {
  const addresses$ = new Subject<string>();
  const { cordova } = window as unknown as PluginHost;
  const opened = cordova.InAppBrowser.open(url, '_blank', options);
  opened.addEventListener('loadstart', ({ url: address }) => addresses$.next(address));
  let isOpen = true;
  const end = (): void => {
    isOpen = false;
    addresses$.complete();
  };
  opened.addEventListener('exit', end);
  return {
    addresses$,
    async close() {
      if (!isOpen) return;
      opened.close();
      // An iPhone doesn't tell of a window that is closed before it has come.
      end();
    },
  };
}

/**
 * An iframe, because browsers block windows that no tap has opened. The app can't read addresses of other origins in
 * it.
 */
async function openInBrowser(url: string): Promise<WebWindow> {
  const addresses$ = new Subject<string>();
  const dialog = document.createElement('dialog');
  dialog.style.cssText = 'width: 100%; height: 100%; max-width: none; max-height: none; padding: 0; border: 0;';
  dialog.innerHTML = `
    <form method="dialog" style="display: flex">
      <button style="height: 44px; padding: 0 16px; background: none; font: var(--app-type-title)">Закрыть</button>
    </form>
    <iframe style="width: 100%; height: calc(100% - 44px); border: 0"></iframe>`;
  const frame = dialog.querySelector('iframe')!;
  frame.addEventListener('load', () => addresses$.next(frame.contentDocument?.URL ?? ''));
  dialog.addEventListener('close', () => {
    dialog.remove();
    addresses$.complete();
  });
  frame.src = url;
  document.body.append(dialog);
  dialog.showModal();
  return { addresses$, close: async () => dialog.close() };
}
