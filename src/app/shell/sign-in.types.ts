/**
 * What the PIN page is opened for: the daily sign-in, the first PIN after a password, a change of the PIN in a window,
 * a sign-in in a window.
 */
export type PinMode = 'auth' | 'registration' | 'reRegistration' | 'authAfterResume';

export interface PinNavigationState {
  mode?: PinMode;
  /** Biometric sign-in is on. */
  fingerprint?: boolean;
  /** The biometric prompt doesn't start by itself: the customer has just signed out. */
  stopFingerprintAuth?: boolean;
}

export interface LoginNavigationState {
  login?: string;
}

/** Login and password, as typed. */
export interface PasswordExpiredNavigationState {
  login: string;
  oldPassword: string;
}
