import type { CardScannerPlugin } from './card-scanner';
import type { QrScannerPlugin } from './qr-scanner';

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
  async scan() {
    const text = takeText();
    if (text) return { text };
    const seen = new Promise<string>((resolve, reject) => (sight.waiting = { resolve, reject }));
    return { text: await seen.finally(() => (sight.waiting = undefined)) };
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
    const [number, month = '0', year] = text.split(/ (?=\d\d\/)|\//);
    return { cardNumber: number.replace(/ /g, ''), expiryMonth: +month, expiryYear: year ? 2000 + +year : 0 };
  },
};
