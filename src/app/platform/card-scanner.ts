import { registerPlugin } from '@capacitor/core';

export interface ScannedCard {
  readonly cardNumber: string;
  /** 1 to 12; 0 when not read. */
  readonly expiryMonth: number;
  /** Four digits; 0 when not read. */
  readonly expiryYear: number;
}

export interface CardScannerPlugin {
  canScan(): Promise<{ value: boolean }>;
  /** Asks for number and expiry alone, without a screen to confirm them. */
  scan(): Promise<ScannedCard>;
}

const CardScanner = registerPlugin<CardScannerPlugin>('CardScanner', {
  web: () => import('./scanners.browser').then((m) => m.cardScannerInBrowser),
});

export const cardScanner = {
  /** Fails where there is no scanner. */
  canScan: async (): Promise<boolean> => (await CardScanner.canScan()).value,
  /** Fails when the customer closes the scanner. */
  scan: (): Promise<ScannedCard> => CardScanner.scan(),
};
