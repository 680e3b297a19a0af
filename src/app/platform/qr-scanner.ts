import { registerPlugin } from '@capacitor/core';

interface QrScannerPlugin {
  scan(): Promise<{ text: string }>;
}

const QrScanner = registerPlugin<QrScannerPlugin>('QrScanner');

export const qrScanner = {
  /** The content of one code; its characters carry byte values. Fails when the customer closes the scanner. */
  scan: async (): Promise<string> => (await QrScanner.scan()).text,
};
