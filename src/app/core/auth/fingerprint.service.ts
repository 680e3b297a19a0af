import { Injectable } from '@angular/core';
import { biometrics, type PinByFinger } from '@app/platform/biometrics';
import type { FingerprintAvailability } from './auth.types';

/** The PIN that a finger or a face opens. Nothing else in the app speaks to the phone's biometrics. */
@Injectable({ providedIn: 'root' })
export class FingerprintService {
  async isAvailable(): Promise<FingerprintAvailability> {
    const type = await biometrics.type().catch(() => undefined);
    return type ? { available: true, type } : { available: false };
  }

  /** Asks for the finger and keeps the PIN under it. False when it wasn't recognised, or the PIN can't be kept. */
  keepPin(pin: string): Promise<boolean> {
    return succeeds(async () => {
      await biometrics.verify('Для включения входа по отпечатку пальца подтвердите его');
      await biometrics.keep(pin);
    });
  }

  /** After a change of the PIN. False when the finger that opened the old one doesn't agree to it. */
  async replacePin(pin: string): Promise<boolean> {
    return !(await this.readPin()).failed && (await succeeds(() => biometrics.keep(pin)));
  }

  /** Asks for the finger. */
  readPin(): Promise<PinByFinger> {
    return biometrics
      .open('Для авторизации просканируйте отпечаток пальца')
      .catch(() => ({ failed: 'refused' }) as const);
  }

  async forgetPin(): Promise<void> {
    await succeeds(biometrics.forget);
  }
}

const succeeds = (work: () => Promise<void>): Promise<boolean> =>
  work().then(
    () => true,
    () => false,
  );
