import { Injectable, inject } from '@angular/core';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { deviceIsNotRegistered, isSilent } from '@app/core/api/silent-errors';
import { AuthService, notKept } from '@app/core/auth/auth.service';
import { FingerprintService } from '@app/core/auth/fingerprint.service';
import { PinChange, isWrongSecret } from '@app/core/auth/pin-change.service';
import { SettingsService } from '@app/core/storage/settings.service';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { failureText, isAnswer } from '@app/core/utils/errors';
import { network } from '@app/platform/network';
import { SignInAlerts } from '../login/sign-in-alerts.service';
import { PinSignIn } from './pin-sign-in.service';
import { PinService, type PinParams } from './pin.service';

const fingerIsOff = {
  header: 'Код доступа изменён',
  subHeader: 'Вход по биометрическим данным выключен. Включить его снова можно в настройках.',
};

/** Registers a PIN on this phone, after a password or in place of another PIN. */
@Injectable({ providedIn: 'root' })
export class PinRegistration {
  readonly #alerts = inject(SignInAlerts);
  readonly #auth = inject(AuthService);
  readonly #finger = inject(FingerprintService);
  readonly #phoneSettings = inject(SettingsService);
  readonly #pinChange = inject(PinChange);
  readonly #pins = inject(PinService);
  readonly #signIn = inject(PinSignIn);

  #params?: PinParams;

  /** The number of digits that the bank demands. Asked for before each registration. */
  async getLength(): Promise<number> {
    this.#params = await this.#pins.loadPinParams();
    return Number(this.#params.length);
  }

  async register(pin: string): Promise<void> {
    await this.#auth.keepRegistration(await this.#pins.registerPin(pin, this.#params), pin);
    this.#signIn.forgetChallenge();
    if (!(await this.#auth.getAuthorizationData()).usePin) throw notKept;
  }

  async change(pin: string): Promise<void> {
    await this.#replace(pin);
    this.#signIn.forgetChallenge();
    if (!(await this.#phoneSettings.getSetting('enableFingerprint')) || (await this.#finger.replacePin(pin))) return;
    await this.#auth.setEnableFingerprint(false);
    void this.#alerts.show(fingerIsOff);
  }

  /** Tells why it has failed. True when only the login page helps: no attempts left, or another password by now. */
  async showFailure(error: unknown): Promise<boolean> {
    if (!isAnswer(error) && !(await network.isOnline())) {
      this.#signIn.forgetSession();
      await this.#alerts.showNoNetwork();
      return false;
    }
    const left = (error as ApiErrorBody | null)?.['leftAttempts'];
    const blocked = left === 0 || left === '0';
    await this.#alerts.show({ header: blocked ? 'Вы заблокированы' : 'Внимание', subHeader: failureText(error) });
    return blocked || isWrongSecret(error);
  }

  async #replace(pin: string): Promise<void> {
    await this.#pinChange.begin(pin);
    let sysuser: string;
    try {
      sysuser = await this.#pins.registerPin(pin, this.#params);
    } catch (error) {
      // Without an answer the change may have been made.
      if (!isAnswer(error) && !isSilent(error)) return this.#findOut(pin);
      await this.#pinChange.end();
      throw error;
    }
    // If the phone could not write it down, the next start finds the customer as after a lost answer.
    if (await this.#auth.keepRegistration(sysuser, pin)) await this.#pinChange.end();
  }

  async #findOut(pin: string): Promise<void> {
    const hasTaken = await this.#signIn.hasTaken(pin).catch((error: unknown) => {
      if (error === deviceIsNotRegistered) void this.#tellToSignInAnew();
      if (isSilent(error)) throw error;
      throw { errorText: 'Связь с банком прервалась. Если прежний код доступа не подойдёт, введите новый.' };
    });
    if (!hasTaken) throw { errorText: 'Код доступа не изменён. Действует прежний.' };
  }

  /** The bank takes neither PIN: the login page is about to open. */
  #tellToSignInAnew(): Promise<unknown> {
    return this.#alerts.insist({
      header: 'Внимание',
      subHeader: 'Код доступа больше не действует. Войдите по логину и паролю, чтобы задать новый.',
      buttons: [okCyrillicSmall],
    });
  }
}
