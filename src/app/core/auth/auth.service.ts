import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { device } from '@app/platform/device';
import { environment } from '@env';
import { ApiErrorsService } from '../api/api-errors.service';
import type { AuthorizationData } from '../api/api.types';
import { CustomerSession } from '../customer/customer-session';
import { SecureStorageService } from '../storage/secure-storage.service';
import { SettingsService } from '../storage/settings.service';
import type { CanEnterPinResult, FingerprintAvailability } from './auth.types';
import { FingerprintService } from './fingerprint.service';

/** How often the device id is asked for again while the customer has not granted the right to read it. */
const maxDeviceIdAttempts = 3;

/** Who the customer is, and how the next request proves it. */
@Injectable({ providedIn: 'root' })
export class AuthService {
  readonly #storage = inject(SecureStorageService);
  readonly #settings = inject(SettingsService);
  readonly #fingerprint = inject(FingerprintService);
  readonly #apiErrors = inject(ApiErrorsService);
  readonly #session = inject(CustomerSession);

  /** The password after a sign-in by password, the PIN after one by PIN. */
  readonly userPassword$ = new BehaviorSubject(environment.production ? '' : environment.testPin);
  /** Announces what `setUserIsLoggedIn` was told, also when nothing changes. */
  readonly userIsLoggedIn$ = new BehaviorSubject(false);
  /** The customer is gone: whatever is kept about him goes too. */
  readonly clearInfo = this.#session.ended$;
  android15 = false;

  #userIsLoggedIn = false;
  #data?: Promise<AuthorizationData>;
  #deviceId?: Promise<string>;

  constructor() {
    this.userPassword$.subscribe(() => (this.#data = undefined));
    this.#storage.logOutEvent$.subscribe(() => void this.#forceLogOut());
  }

  getAuthorizationData(force = false): Promise<AuthorizationData> {
    if (force) this.#data = undefined;
    return (this.#data ??= this.generateAuthorizationData());
  }

  async generateAuthorizationData(): Promise<AuthorizationData> {
    const [login, sysuser, usePin] = await Promise.all([
      this.#storage.get('login'),
      this.#storage.get('sysuser'),
      this.#storage.get<boolean>('usePin'),
    ]);
    const uuid = await this.getDeviceId();
    return {
      userIdentifier: encodeURIComponent(sysuser || login || ''),
      userPassword: this.userPassword$.value,
      usePin: Boolean(usePin),
      useSysuser: Boolean(sysuser),
      uuid,
    };
  }

  setPrimaryAuthorizationData(login: string, password: string): Promise<boolean> {
    this.userPassword$.next(password);
    return this.#changeIdentity(this.#storage.set('login', login));
  }

  setSysuser(sysuser: string): Promise<boolean> {
    return this.#changeIdentity(this.#storage.set('sysuser', sysuser));
  }

  setUsePin(value = true): Promise<boolean> {
    return this.#changeIdentity(this.#storage.set('usePin', value));
  }

  /** The PIN has opened the app. Not announced on `userIsLoggedIn$`. */
  setPin(pin: string): void {
    this.userPassword$.next(pin);
    this.#userIsLoggedIn = true;
  }

  getUserPassword(): Promise<string> {
    return Promise.resolve(this.userPassword$.value);
  }

  checkUserLogon(): boolean {
    return this.#userIsLoggedIn;
  }

  setUserIsLoggedIn(value: boolean): void {
    this.#userIsLoggedIn = value;
    this.userIsLoggedIn$.next(value);
  }

  async canEnterPin(): Promise<CanEnterPinResult> {
    const [{ userIdentifier, usePin }, enableFingerprint] = await Promise.all([
      this.getAuthorizationData(true),
      this.#settings.getSetting('enableFingerprint'),
    ]);
    return { canEnterPin: Boolean(userIdentifier && usePin), useFingerprint: Boolean(enableFingerprint) };
  }

  getDeviceId(): Promise<string> {
    return (this.#deviceId ??= this.#findDeviceId());
  }

  fingerprintIsAvailable(_recheck = false): Promise<FingerprintAvailability> {
    return this.#fingerprint.isAvailable();
  }

  /**
   * Switches biometric sign-in on or off. On asks for the finger and keeps the PIN, by default the one in memory, under
   * it; false when that fails.
   */
  async setEnableFingerprint(enabled: boolean, pin = this.userPassword$.value): Promise<boolean> {
    if (!enabled) {
      await Promise.all([this.#settings.setSetting('enableFingerprint', false), this.#fingerprint.forgetPin()]);
      return true;
    }
    if (!pin || !(await this.#fingerprint.keepPin(pin))) return false;
    await this.#settings.setSetting('enableFingerprint', true);
    return true;
  }

  /**
   * Forgets who the customer is; with `clearStores` everything the phone keeps about him, his picture only with
   * `clearPicture`.
   */
  async clearAuthInfo(clearStores = false, clearPicture = false): Promise<void> {
    const removals: Promise<unknown>[] = ['login', 'sysuser', 'usePin'].map((key) => this.#storage.remove(key));
    this.#userIsLoggedIn = false;
    this.userPassword$.next('');
    this.#session.end();
    if (clearStores) removals.push(this.#storage.clearStoragesForLogOut(clearPicture));
    removals.push(this.setEnableFingerprint(false));
    await Promise.allSettled(removals);
    this.#data = undefined;
  }

  async #changeIdentity(write: Promise<boolean>): Promise<boolean> {
    const written = await write;
    // The cached identity is dropped after the write: a request in between has read the old one.
    this.#data = undefined;
    return written;
  }

  async #findDeviceId(): Promise<string> {
    for (let attempt = 1; attempt <= maxDeviceIdAttempts; attempt++) {
      try {
        return await device.uniqueId();
      } catch (error) {
        if (!String((error as Error)?.message ?? error).includes('READ_PHONE_STATE')) break;
      }
    }
    const uuid = await device.uuid().catch(() => '');
    return uuid || environment.fallbackDeviceId;
  }

  async #forceLogOut(): Promise<void> {
    await this.clearAuthInfo(true, true);
    this.#apiErrors.goToLoginPage.next();
    this.#storage.sStorageReInitEvent$.next();
  }
}
