import { registerPlugin } from '@capacitor/core';
import { onBackButton } from './back-button';

export interface QrScannerPlugin {
  /** Shows the camera's picture behind the web view until a code is read. */
  scan(): Promise<{ text: string }>;
  /** Ends a scan, which then fails. */
  cancel(): Promise<void>;
}

const QrScanner = registerPlugin<QrScannerPlugin>('QrScanner', {
  web: () => import('./scanners.browser').then((m) => m.qrScannerInBrowser),
});

let overlay: HTMLElement | undefined;

export const qrScanner = {
  /** The content of one code; its characters carry byte values. Fails when the scanner is closed. */
  async scan(): Promise<string> {
    const { viewfinder } = await import('./viewfinder');
    overlay?.remove();
    overlay = viewfinder(() => void this.close());
    document.body.append(overlay);
    document.body.classList.add('scanning');
    const leaveBackButton = onBackButton(200, () => this.close());
    try {
      return (await QrScanner.scan()).text;
    } finally {
      leaveBackButton();
      hide();
    }
  },

  /** Gives the screen back to the app. */
  async close(): Promise<void> {
    if (!overlay) return;
    hide();
    await QrScanner.cancel();
  },
};

function hide(): void {
  overlay?.remove();
  overlay = undefined;
  document.body.classList.remove('scanning');
}
