import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { device } from '@app/platform/device';
import { environment } from '@env';
import { ApiErrorsService } from '../api/api-errors.service';
import type { ApiErrorBody, AuthorizationData } from '../api/api.types';
import { CustomerSession } from '../customer/customer-session';
import { SecureStorageService } from '../storage/secure-storage.service';
import { SettingsService } from '../storage/settings.service';
import { SharedAnswer } from '../utils/shared-answer';
import type { CanEnterPinResult, FingerprintAvailability } from './auth.types';
import { FingerprintService } from './fingerprint.service';

/** How often the device id is asked for again while the customer has not granted the right to read it. */
const maxDeviceIdAttempts = 3;

const deviceIdKey = 'pinDeviceId';
const pinLengthKey = 'pinLength';
const identityKeys = ['login', 'sysuser', 'usePin', deviceIdKey, pinLengthKey];

/** For a sign-in after which the phone would not know the customer. */
export const notKept: ApiErrorBody = {
  errorText: 'Не удалось сохранить данные на телефоне. Освободите на нём место и попробуйте ещё раз.',
};

/** Who the customer is, and how the next request proves it. */
@Injectable({ providedIn: 'root' })
export class AuthService {
  readonly #storage = inject(SecureStorageService);
  readonly #phoneSettings = inject(SettingsService);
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
  readonly #data = new SharedAnswer(() => this.generateAuthorizationData());
  readonly #deviceId = new SharedAnswer(() => this.#registeredDeviceId());

  constructor() {
    this.userPassword$.subscribe(() => this.#data.drop());
    this.#storage.logOutEvent$.subscribe(() => void this.#forceLogOut());
  }

  /** Fails when the store can't be read: a request in another name than the customer's would cost his registration. */
  getAuthorizationData(force = false): Promise<AuthorizationData> {
    if (force) this.#data.drop();
    return this.#data.get();
  }

  async generateAuthorizationData(): Promise<AuthorizationData> {
    const [login, sysuser, usePin] = await Promise.all([
      this.#storage.getForSure('login'),
      this.#storage.getForSure('sysuser'),
      this.#storage.getForSure<boolean>('usePin'),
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
    // If the last sign-out could not remove them, requests would still be sent in the previous customer's name.
    const leftovers = ['sysuser', 'usePin'].map((key) => this.#storage.remove(key));
    return this.#changeIdentity(Promise.all([this.#storage.set('login', login), ...leftovers]).then(([it]) => it));
  }

  setSysuser(sysuser: string): Promise<boolean> {
    return this.#changeIdentity(this.#storage.set('sysuser', sysuser));
  }

  setUsePin(value = true): Promise<boolean> {
    return this.#changeIdentity(this.#storage.set('usePin', value));
  }

  /**
   * The bank has registered the PIN for this phone. Without a system user it knows him by his login. False when the PIN's
   * flag or the system user could not be written down.
   */
  async keepRegistration(sysuser: string, pin: string): Promise<boolean> {
    const deviceId = await this.getDeviceId();
    await Promise.all([
      this.setUsePin(),
      this.#storage.set(deviceIdKey, deviceId),
      this.#storage.set(pinLengthKey, pin.length),
    ]);
    // A PIN that the phone hasn't kept would count as a wrong password. If nobody can tell, the bank's answer counts.
    if (!(await this.#storage.getForSure<boolean>('usePin').catch(() => true))) return false;
    const written = await this.setSysuser(sysuser);
    // The lock may have fallen before the bank's answer.
    if (this.userPassword$.value) this.userPassword$.next(pin);
    return written;
  }

  /** Undefined when nobody has written it down. */
  async getPinLength(): Promise<number | undefined> {
    const kept = await this.#storage.getForSure<number>(pinLengthKey);
    if (kept) return kept;
    // Earlier versions kept it in the settings, which an iPhone short of space may delete.
    const length = await this.#phoneSettings.getSetting('pinLength');
    if (length) await this.#storage.set(pinLengthKey, length);
    return length;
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

  /** Fails when the store can't be read. */
  async canEnterPin(): Promise<CanEnterPinResult> {
    const [{ userIdentifier, usePin }, enableFingerprint] = await Promise.all([
      this.getAuthorizationData(true),
      this.#phoneSettings.getSetting('enableFingerprint'),
    ]);
    return { canEnterPin: Boolean(userIdentifier && usePin), useFingerprint: Boolean(enableFingerprint) };
  }

  /** The id under which the PIN was registered, kept until the sign-out: a changed permission would change it. */
  getDeviceId(): Promise<string> {
    return this.#deviceId.get();
  }

  fingerprintIsAvailable(): Promise<FingerprintAvailability> {
    return this.#fingerprint.isAvailable();
  }

  /**
   * Switches biometric sign-in on or off. On asks for the finger and keeps the PIN, by default the one in memory, under
   * it; false when that fails.
   */
  async setEnableFingerprint(enabled: boolean, pin = this.userPassword$.value): Promise<boolean> {
    if (!enabled) {
      // Once the PIN is forgotten, a phone without room for the setting must hold up neither a sign-in nor a new PIN.
      await Promise.allSettled([
        this.#phoneSettings.setSetting('enableFingerprint', false),
        this.#fingerprint.forgetPin(),
        // Where earlier versions kept it.
        this.#storage.remove('p'),
      ]);
      return true;
    }
    if (!pin || !(await this.#fingerprint.keepPin(pin))) return false;
    await this.#phoneSettings.setSetting('enableFingerprint', true);
    return true;
  }

  /** Until the customer signs in by password. Fails, with nothing changed, when the phone's store refuses. */
  async forgetPin(): Promise<void> {
    if (await this.#changeIdentity(this.#storage.remove('usePin'))) return;
    throw { errorText: 'Телефон не удалил сохранённые данные. Попробуйте ещё раз.' } satisfies ApiErrorBody;
  }

  /**
   * Forgets who the customer is; with `clearStores` everything the phone keeps about him, his picture only with
   * `clearPicture`.
   */
  async clearAuthInfo(clearStores = false, clearPicture = false): Promise<void> {
    const removals: Promise<unknown>[] = identityKeys.map((key) => this.#storage.remove(key));
    this.#userIsLoggedIn = false;
    this.userPassword$.next('');
    this.#session.end();
    if (clearStores) removals.push(this.#storage.clearStoragesForLogOut(clearPicture));
    removals.push(this.setEnableFingerprint(false));
    await Promise.allSettled(removals);
    this.#data.drop();
    this.#deviceId.drop();
  }

  async #changeIdentity(write: Promise<boolean>): Promise<boolean> {
    const written = await write;
    // The cached identity is dropped after the write: a request in between has read the old one.
    this.#data.drop();
    return written;
  }

  async #registeredDeviceId(): Promise<string> {
    const [kept, usePin] = await Promise.all([
      this.#storage.getForSure(deviceIdKey),
      this.#storage.getForSure<boolean>('usePin'),
    ]);
    if (kept) return kept;
    const id = await this.#findDeviceId();
    // An earlier version has registered the PIN.
    if (usePin) await this.#storage.set(deviceIdKey, id);
    return id;
  }

  async #findDeviceId(): Promise<string> {
    for (let attempt = 1; attempt <= maxDeviceIdAttempts; attempt++) {
      try {
        return await device.uniqueId();
      } catch (error) {
        if (!String((error as Error | null)?.message ?? error).includes('READ_PHONE_STATE')) break;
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
