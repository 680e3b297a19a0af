import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { ApiErrorBody, FailedAnswer, HttpAnswer } from '@app/core/api/api.types';
import { DigestService } from '@app/core/api/digest.service';
import { SslService } from '@app/core/api/ssl.service';
import { AuthService } from '@app/core/auth/auth.service';
import { PinChange } from '@app/core/auth/pin-change.service';
import type { ClientInfo } from '@app/core/customer/user-data.types';
import { isFilled } from '@app/core/utils/values';
import { pinnedHttp } from '@app/platform/pinned-http';
import { InactivityLock } from '../inactivity-lock.service';
import { type Moment, now, timeSince } from '../moment';

const uri = 'rest/personal/client_info';

const challengeLifetimeSec = 60;
const challengeRetryMs = 1500;

/** Proves the PIN to the bank. */
@Injectable({ providedIn: 'root' })
export class PinSignIn {
  readonly #api = inject(ApiService);
  readonly #auth = inject(AuthService);
  readonly #change = inject(PinChange);
  readonly #digest = inject(DigestService);
  readonly #lock = inject(InactivityLock);
  readonly #ssl = inject(SslService);

  #begun?: { readonly at: Moment; readonly done: Promise<void> };

  /** Begins a session while the customer still types: his PIN then goes out at once, signed. */
  begin(): Promise<void> {
    if (this.#begun && timeSince(this.#begun.at) <= challengeLifetimeSec) return this.#begun.done;
    const begun = { at: now(), done: this.#begin() };
    this.#begun = begun;
    begun.done.catch(() => {
      if (this.#begun === begun) this.#begun = undefined;
    });
    return begun.done;
  }

  /** Delivers the customer's record. Fails without an error when the certificate was refused: an alert has told why. */
  async signIn(pin: string): Promise<ClientInfo> {
    const { body } = await this.#lock.unlessGivenUp(this.#send(pin));
    // Only the customer's record proves the PIN.
    if (!isFilled(body) || body.errorCode) throw {};
    this.#digest.loginWithPass = false;
    void this.#change.settle();
    return body;
  }

  /** After a lost answer to the change of the PIN: whether the new one counts. Fails when the bank doesn't tell. */
  async hasTaken(pin: string): Promise<boolean> {
    // Begins with a handshake, which shows whether the bank still knows the system user. By his cookies it might know him.
    await pinnedHttp.clearCookies();
    this.forgetChallenge();
    await this.#api.get(uri);
    return (await this.#auth.getUserPassword()) === pin;
  }

  /** The next request is signed anew: the secret has changed. */
  forgetChallenge(): void {
    this.#digest.resetErrorResponse();
  }

  forgetSession(): void {
    this.#digest.sessionData = '';
    this.#begun = undefined;
  }

  async #send(pin: string): Promise<HttpAnswer<(ClientInfo & ApiErrorBody) | null>> {
    let waits = true;
    const askAgain = async (): Promise<void> => {
      await new Promise((resolve) => setTimeout(resolve, challengeRetryMs));
      if (waits) await this.#askForChallenge();
    };
    // If that fails, the request with the PIN fails for the same reason.
    await Promise.race([this.begin(), askAgain().catch(() => undefined)]);
    waits = false;
    this.#begun = undefined;
    const identity = await this.#auth.getAuthorizationData();
    return this.#api
      .makeRequest<(ClientInfo & ApiErrorBody) | null>(
        { method: 'get', uri, httpOptions: { observe: 'response' } },
        { ...identity, userPassword: pin, usePin: true, isLogin: true },
      )
      .catch((error: unknown) => this.#explain(error));
  }

  async #begin(): Promise<void> {
    // The session that began with the password goes on, unless the lock has forgotten that since.
    const goesOn = this.#digest.loginWithPass && !!(await this.#auth.getUserPassword());
    // By the cookies of the last one the bank might let the customer in whatever PIN he enters.
    if (!goesOn) await pinnedHttp.clearCookies();
    this.#digest.sessionData = goesOn ? await this.#digest.getSessionData() : crypto.randomUUID();
    void this.#digest.setSessionData(this.#digest.sessionData);
    this.#digest.resetErrorResponse();
    await this.#askForChallenge();
  }

  async #askForChallenge(): Promise<void> {
    await this.#digest.askForChallenge(uri, { ...(await this.#auth.getAuthorizationData()), usePin: true });
  }

  /** No answer at all may mean a server whose certificate is refused. */
  async #explain(error: unknown): Promise<never> {
    const { status = 200 } = (error ?? {}) as Partial<FailedAnswer>;
    if (status <= 0 && !(await this.#ssl.checkSslCertificate())) throw undefined;
    throw error;
  }
}
