import { Injectable, inject } from '@angular/core';
import { filter } from 'rxjs';
import type { ApiErrorBody, AuthorizationData, FailedAnswer } from '../api/api.types';
import { wrongSecret } from '../api/digest.service';
import { deviceIsNotRegistered } from '../api/silent-errors';
import { SecureStorageService } from '../storage/secure-storage.service';
import { AuthService } from './auth.service';

const storeKey = 'pinIsChanging';

/**
 * The bank may change the PIN while its answer is lost. It then issues another system user and forgets the one that the
 * phone goes on naming; but it knows the customer by his login, this phone and the new PIN.
 */
@Injectable({ providedIn: 'root' })
export class PinChange {
  readonly #auth = inject(AuthService);
  readonly #storage = inject(SecureStorageService);

  #newPin = '';

  constructor() {
    this.#auth.userPassword$.pipe(filter((password) => !password)).subscribe(() => (this.#newPin = ''));
  }

  /** Before the first request that may change the PIN. Fails when the phone could not find the customer again after it. */
  async begin(pin: string): Promise<void> {
    if (!(await this.#storage.set(storeKey, true)))
      throw {
        errorText: 'Не удалось сохранить данные на телефоне. Код доступа не изменён.',
      } satisfies ApiErrorBody;
    this.#newPin = pin;
  }

  /** It is known which PIN counts. */
  async end(): Promise<void> {
    this.#newPin = '';
    await this.#storage.remove(storeKey);
  }

  /** A typed PIN has opened the app. That ends the change, unless the phone still keeps the old system user. */
  async settle(): Promise<void> {
    if (!this.#newPin) await this.end();
  }

  /** Sends a request again whose system user the bank doesn't know. Fails when there is no other identity to try. */
  async repeat<T>(refused: AuthorizationData, send: (identity: AuthorizationData) => Promise<T>): Promise<T> {
    const now = await this.#auth.getAuthorizationData();
    if (now.userIdentifier && now.userIdentifier !== refused.userIdentifier) {
      // The request was on its way while the PIN was changed.
      const { userIdentifier, useSysuser } = now;
      return send(refused.isLogin ? { ...refused, userIdentifier, useSysuser } : now);
    }
    const [login, isChanging] = await Promise.all([
      this.#storage.getForSure('login'),
      this.#storage.getForSure<boolean>(storeKey),
    ]);
    // What the customer types counts, never what the app remembers.
    const pin = refused.isLogin ? refused.userPassword : this.#newPin;
    if (!login || !isChanging || !refused.useSysuser || !pin) throw deviceIsNotRegistered;
    const userIdentifier = encodeURIComponent(login);
    const result = await send({
      ...refused,
      userIdentifier,
      useSysuser: false,
      userPassword: pin,
      isLogin: true,
    }).catch((error: unknown) => {
      throw !refused.isLogin && isWrongSecret(error) ? deviceIsNotRegistered : error;
    });
    if (await this.#auth.keepRegistration('', pin)) await this.end();
    else this.#newPin = pin;
    return result;
  }
}

export function isWrongSecret(error: unknown): boolean {
  const { error: words } = (error ?? {}) as Partial<FailedAnswer>;
  return Number(((words ?? error) as ApiErrorBody | null)?.errorCode) === wrongSecret;
}
