import { Injectable, inject } from '@angular/core';
import { biometricKey, touchId } from '@app/platform/biometrics';
import { isIos } from '@app/platform/native';
import { nativeStore } from '@app/platform/native-store';
import { environment } from '@env';
import { SecureStorageService } from '../storage/secure-storage.service';
import { NativeStorageFlags } from '../storage/storage.types';
import type { FingerprintAvailability, PinByFinger } from './auth.types';

/** The PIN that a finger or a face opens. Nothing else in the app speaks to the phone's biometrics. */
@Injectable({ providedIn: 'root' })
export class FingerprintService {
  readonly #storage = inject(SecureStorageService);

  /** With `recheck` it also tells whether the fingers are still those that the customer agreed to. */
  async isAvailable(recheck = false): Promise<FingerprintAvailability> {
    try {
      const type = isIos()
        ? await touchId.isAvailable()
        : await biometricKey.isAvailable().then(() => 'biometric' as const);
      return recheck ? { available: true, type, needReAuth: await this.#haveChanged() } : { available: true, type };
    } catch {
      return { available: false };
    }
  }

  /** Asks for the finger and keeps the PIN under it. False when it wasn't recognised, or the PIN can't be kept. */
  async keepPin(pin: string): Promise<boolean> {
    const agreed = await this.verifyFingerprint('Для включения входа по отпечатку пальца подтвердите его');
    return agreed && (await this.#storage.setPin(pin));
  }

  /** After a change of the PIN. False when it can't be kept under the same fingers as the old one. */
  async replacePin(pin: string): Promise<boolean> {
    const { available, needReAuth } = await this.isAvailable(true);
    return available && !needReAuth && (await this.#storage.setPin(pin));
  }

  /** Asks for the finger, unless others have been enrolled since the PIN was kept. */
  async readPin(): Promise<PinByFinger> {
    const { available, needReAuth } = await this.isAvailable(true);
    if (needReAuth) return { failed: 'changed' };
    if (!available || !(await this.verifyFingerprint())) return { failed: 'refused' };
    const kept = await this.#storage.getPin();
    return kept.found ? { pin: kept.pin } : { failed: 'missing' };
  }

  async forgetPin(): Promise<void> {
    await this.#storage.removePin();
  }

  /** The phone's own check of a finger or a face. */
  async verifyFingerprint(message = 'Для авторизации просканируйте отпечаток пальца'): Promise<boolean> {
    try {
      if (isIos()) {
        await touchId.verify(message);
        return true;
      }
      await biometricKey.register(environment.biometricSecret, {
        title: 'Вход по биометрическим данным',
        subtitle: 'Подтвердите биометрические данные',
        description: 'Выполните аутентификацию',
        cancel: 'Отмена',
      });
    } catch {
      return false;
    }
    await orElse(undefined, nativeStore.set(NativeStorageFlags.isNewVersionKey, true));
    return true;
  }

  async #haveChanged(): Promise<boolean> {
    if (isIos()) return orElse(true, touchId.didChange());
    // Keys of early versions don't follow the enrolled fingers.
    const isNewVersion = await orElse(undefined, nativeStore.get(NativeStorageFlags.isNewVersionKey));
    if (!(await orElse(false, biometricKey.exists()))) return !!isNewVersion;
    if (isNewVersion && (await orElse(false, biometricKey.isValid()))) return false;
    await orElse(undefined, biometricKey.delete());
    return true;
  }
}

const orElse = <T, F>(fallback: F, work: Promise<T>): Promise<T | F> => work.catch(() => fallback);
