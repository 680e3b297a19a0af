export interface FingerprintAvailability {
  readonly available: boolean;
  readonly type?: 'touch' | 'face' | 'biometric';
  /** The enrolled fingerprints or faces are not those the customer agreed to; present when asked for. */
  readonly needReAuth?: boolean;
}

/**
 * What a finger has opened. "refused": not recognised, or given up; "changed": others have been enrolled since, or their
 * key has gone; "missing": no PIN is kept. After the last two biometric sign-in goes off.
 */
export type PinByFinger =
  | { readonly pin: string; readonly failed?: undefined }
  | { readonly pin?: undefined; readonly failed: 'refused' | 'changed' | 'missing' };

export interface CanEnterPinResult {
  readonly canEnterPin: boolean;
  readonly useFingerprint: boolean;
}
