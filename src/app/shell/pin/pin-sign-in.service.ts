import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { DigestService } from '@app/core/api/digest.service';
import { SslService } from '@app/core/api/ssl.service';
import { AuthService } from '@app/core/auth/auth.service';
import { isFilled } from '@app/core/utils/values';

/** Proves the PIN to the bank. */
@Injectable({ providedIn: 'root' })
export class PinSignIn {
  readonly #api = inject(ApiService);
  readonly #auth = inject(AuthService);
  readonly #digest = inject(DigestService);
  readonly #ssl = inject(SslService);

  /** Fails with nothing when the certificate was refused: the customer has read why. */
  async signIn(pin: string): Promise<void> {
    const [sessionId, identity] = await Promise.all([this.#digest.getSessionData(), this.#auth.getAuthorizationData()]);
    if (this.#digest.loginWithPass) {
      // The session that began with the password goes on.
      this.#digest.sessionData = sessionId;
    } else {
      if (!(await this.#ssl.checkSslCertificate())) throw undefined;
      this.#digest.sessionData = crypto.randomUUID();
      void this.#digest.setSessionData(this.#digest.sessionData);
    }
    this.#digest.resetErrorResponse();
    const { body } = await this.#api.makeRequest<ApiErrorBody | null>(
      { method: 'get', uri: 'rest/personal/client_info', httpOptions: { observe: 'response' } },
      { ...identity, userPassword: pin, usePin: true, isLogin: true },
    );
    // Only the customer's record proves the PIN.
    if (!isFilled(body) || body.errorCode) throw {};
    this.#digest.loginWithPass = false;
  }

  /** The next request is signed anew: the secret has changed. */
  forgetChallenge(): void {
    this.#digest.resetErrorResponse();
  }

  forgetSession(): void {
    this.#digest.sessionData = '';
  }
}
