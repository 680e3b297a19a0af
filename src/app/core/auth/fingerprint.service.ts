import { Injectable } from '@angular/core';
import { biometricKey, touchId } from '@app/platform/biometrics';
import { isIos } from '@app/platform/native';
import { nativeStore } from '@app/platform/native-store';
import { environment } from '@env';
import { NativeStorageFlags } from '../storage/storage.types';
import type { FingerprintAvailability, FingerprintDialogOptions } from './auth.types';

/** The phone's own check of a finger or a face. */
@Injectable({ providedIn: 'root' })
export class FingerprintService {
  /** The Android key is missing or was made by an early version of the app. */
  #oldVersionKey = false;

  async isAvailable(recheck = false): Promise<FingerprintAvailability> {
    try {
      if (isIos()) {
        const type = await touchId.isAvailable();
        return recheck
          ? { available: true, type, needReAuth: await orElse(true, touchId.didChange()) }
          : { available: true, type };
      }
      await biometricKey.isAvailable();
      const found = { available: true, type: 'biometric' } as const;
      return recheck ? { ...found, needReAuth: await this.#keyIsVoid() } : found;
    } catch {
      return { available: false };
    }
  }

  async verifyFingerprint({ dialogMessage }: FingerprintDialogOptions = {}): Promise<boolean> {
    try {
      if (isIos()) {
        await touchId.verify(dialogMessage || 'Для авторизации просканируйте отпечаток пальца');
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
    if (this.#oldVersionKey) {
      await orElse(undefined, nativeStore.set(NativeStorageFlags.isNewVersionKey, true));
      this.#oldVersionKey = false;
    }
    return true;
  }

  async forceDelete(): Promise<void> {
    if (this.#oldVersionKey) await orElse(undefined, biometricKey.delete());
  }

  /** True when there was a key that no longer counts; it is deleted then. */
  async #keyIsVoid(): Promise<boolean> {
    if (!(await orElse(false, biometricKey.exists()))) {
      this.#oldVersionKey = true;
      return false;
    }
    this.#oldVersionKey = !(await orElse(undefined, nativeStore.get(NativeStorageFlags.isNewVersionKey)));
    if (this.#oldVersionKey) {
      await this.forceDelete();
      return true;
    }
    if (await orElse(false, biometricKey.isValid())) return false;
    await orElse(undefined, biometricKey.delete());
    return true;
  }
}

const orElse = <T, F>(fallback: F, work: Promise<T>): Promise<T | F> => work.catch(() => fallback);
