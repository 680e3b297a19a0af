export interface FingerprintAvailability {
  readonly available: boolean;
  readonly type?: 'touch' | 'face' | 'biometric';
  /** The enrolled fingerprints or faces are not those the customer agreed to; present when asked for. */
  readonly needReAuth?: boolean;
}

export interface CanEnterPinResult {
  readonly canEnterPin: boolean;
  readonly useFingerprint: boolean;
}
