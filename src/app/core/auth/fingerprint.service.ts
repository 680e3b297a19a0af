import { Injectable } from '@angular/core';
import type { FingerprintAvailability, FingerprintDialogOptions } from './auth.types';

@Injectable({ providedIn: 'root' })
export class FingerprintService {
  isAvailable(_recheck = false): Promise<FingerprintAvailability> {
    return Promise.resolve({ available: false });
  }

  verifyFingerprint(_options: FingerprintDialogOptions = {}): Promise<boolean> {
    return Promise.resolve(false);
  }

  forceDelete(): Promise<void> {
    return Promise.resolve();
  }
}
