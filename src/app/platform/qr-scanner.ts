import { registerPlugin } from '@capacitor/core';
import { isNativeBridgeAvailable } from './native';

/** What is used of @capacitor/barcode-scanner, whose own entry would bring 110 kB along. */
export interface QrScannerPlugin {
  /** Shows a screen of its own until a code is read. Fails when the customer closes it. */
  scanBarcode(options: object): Promise<{ ScanResult: string }>;
  /** Ends a scan, which then fails. Only the stand-in has it: on a phone the lock waits behind the scanner. */
  cancel(): Promise<void>;
}

const QrScanner = registerPlugin<QrScannerPlugin>('CapacitorBarcodeScanner', {
  web: () => import('./scanners.browser').then((m) => m.qrScannerInBrowser),
});

/** An iPhone refuses to scan when one of them is missing. */
const settings = {
  hint: 0, // QR codes alone.
  cameraDirection: 1,
  scanOrientation: 1,
  scanInstructions: 'Чтобы сканировать QR-код, поместите его в прямоугольник видоискателя.',
  scanButton: false,
  scanText: '',
  cancelButtonAccessibilityLabel: 'Закрыть',
  torchButtonOnAccessibilityLabel: 'Выключить фонарик',
  torchButtonOffAccessibilityLabel: 'Включить фонарик',
};

/** How a scan fails when the customer doesn't let the app use the camera. */
export const cameraRefused = new Error('The camera is refused');

let scans = 0;

export const qrScanner = {
  /** The content of one code; its characters may carry byte values. Fails with `cameraRefused`, or when he closes the scanner. */
  async scan(): Promise<string> {
    scans++;
    try {
      // Asked for here, because the scanner itself tells of a refused camera in English.
      if (isNativeBridgeAvailable() && !(await (await import('./camera')).camera.ask())) throw cameraRefused;
      return (await QrScanner.scanBarcode(settings)).ScanResult;
    } finally {
      scans--;
    }
  },

  /** Gives the screen back to the app. */
  async close(): Promise<void> {
    if (scans) await QrScanner.cancel().catch(() => undefined);
  },
};
