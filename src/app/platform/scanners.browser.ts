import { onBackButton } from './back-button';
import type { CardScannerPlugin } from './card-scanner';
import type { QrScannerPlugin } from './qr-scanner';
import { viewfinder } from './viewfinder';

/** What a browser's simulated camera sees. While `camera` is off, scans fail. */
export const sight = {
  camera: false,
  text: '',
  /** A scan that waits for something to see. */
  waiting: undefined as { resolve(text: string): void; reject(error: Error): void } | undefined,

  hold(text: string): void {
    if (this.waiting) this.waiting.resolve(text);
    else this.text = text;
  },
};

/** Takes the text held before the camera; it is scanned only once. */
function takeText(): string {
  if (!sight.camera) throw new Error('no camera');
  const { text } = sight;
  sight.text = '';
  return text;
}

export const qrScannerInBrowser: QrScannerPlugin = {
  async scanBarcode() {
    const overlay = viewfinder(() => void this.cancel());
    const leaveBackButton = onBackButton(200, () => this.cancel());
    document.body.append(overlay);
    document.body.classList.add('scanning');
    try {
      const text = takeText();
      if (text) return { ScanResult: text };
      const seen = new Promise<string>((resolve, reject) => (sight.waiting = { resolve, reject }));
      return { ScanResult: await seen.finally(() => (sight.waiting = undefined)) };
    } finally {
      leaveBackButton();
      overlay.remove();
      document.body.classList.remove('scanning');
    }
  },

  async cancel() {
    sight.waiting?.reject(new Error('cancelled'));
  },
};

export const cardScannerInBrowser: CardScannerPlugin = {
  async canScan() {
    if (!sight.camera) throw new Error('no camera');
    return { value: true };
  },

  /** A browser shows no card scanner to wait in, so a sample card is read when none was given. */
  async scan() {
    const text = takeText() || '2200 7001 2345 6789 12/29';
    const [number = '', month = '0', year] = text.split(/ (?=\d\d\/)|\//);
    return { cardNumber: number.replace(/ /g, ''), expiryMonth: +month, expiryYear: year ? 2000 + +year : 0 };
  },
};
