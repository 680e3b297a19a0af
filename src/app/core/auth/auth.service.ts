import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { AuthorizationData } from '../api/api.types';
import { CustomerSession } from '../customer/customer-session';
import type { CanEnterPinResult, FingerprintAvailability, FingerprintDialogOptions } from './auth.types';

/** Who the customer is, and how the next request proves it. */
@Injectable({ providedIn: 'root' })
export class AuthService {
  /** The password after a sign-in by password, the PIN after one by PIN. */
  readonly userPassword$ = new BehaviorSubject('');
  /** Announces what `setUserIsLoggedIn` was told, also when nothing changes. */
  readonly userIsLoggedIn$ = new BehaviorSubject(false);
  /** The customer is gone: whatever is kept about him goes too. */
  readonly clearInfo = inject(CustomerSession).ended$;
  android15 = false;

  getAuthorizationData(_force = false): Promise<AuthorizationData> {
    return Promise.reject(new Error('not built yet'));
  }

  generateAuthorizationData(): Promise<AuthorizationData> {
    return Promise.reject(new Error('not built yet'));
  }

  setPrimaryAuthorizationData(_login: string, _password: string): Promise<boolean> {
    return Promise.reject(new Error('not built yet'));
  }

  setSysuser(_sysuser: string): Promise<boolean> {
    return Promise.reject(new Error('not built yet'));
  }

  setUsePin(_value = true): Promise<boolean> {
    return Promise.reject(new Error('not built yet'));
  }

  /** The PIN has opened the app. Not announced on `userIsLoggedIn$`. */
  setPin(_pin: string): void {
    throw new Error('not built yet');
  }

  getUserPassword(): Promise<string> {
    return Promise.resolve(this.userPassword$.value);
  }

  checkUserLogon(): boolean {
    return false;
  }

  setUserIsLoggedIn(_value: boolean): void {
    throw new Error('not built yet');
  }

  canEnterPin(): Promise<CanEnterPinResult> {
    return Promise.reject(new Error('not built yet'));
  }

  getDeviceId(): Promise<string> {
    return Promise.reject(new Error('not built yet'));
  }

  fingerprintIsAvailable(_recheck = false): Promise<FingerprintAvailability> {
    return Promise.resolve({ available: false });
  }

  checkFingerprint(_options?: FingerprintDialogOptions): Promise<boolean> {
    return Promise.resolve(false);
  }

  /** Switches biometric sign-in. Without a PIN the one in memory is kept; an empty one is refused. */
  setEnableFingerprint(_enabled: boolean, _pin?: string): Promise<boolean> {
    return Promise.reject(new Error('not built yet'));
  }

  clearAuthInfo(_clearStores = false, _clearPicture = false): Promise<void> {
    return Promise.reject(new Error('not built yet'));
  }
}
