import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { query } from '@app/core/utils/query';
import type { RegistrationAnswer } from './registration-personal.service';

/** What the bank says of a code it did not take. */
export interface RefusedCode {
  errorMessage?: string;
  /** "0": none is left. */
  authAttemptCount?: number | string;
  error?: unknown;
  message?: unknown;
}

/** Whether the bank sent a value. The number 0 counts: it says that no attempts are left. */
export const given = (value: unknown): boolean => !!value || value === 0;

/** The code from the SMS that confirms a registration. */
@Injectable({ providedIn: 'root' })
export class RegistrationConfirmService {
  readonly #api = inject(ApiService);

  /** With a login the bank has issued the sign-in data itself; without one the customer chooses them. */
  async sendSMSConfirm({ docId, clientUuid }: RegistrationAnswer, authCode: string): Promise<{ login?: string }> {
    const params = query({ id: docId, clientUuid, authCode });
    const answer = await this.#api.post<({ login?: string } & RefusedCode) | null>(
      `rest/public/client_registration/confirm?${params}`,
      {},
    );
    if (answer?.errorMessage || given(answer?.authAttemptCount) || answer?.error || answer?.message) throw answer;
    return answer ?? {};
  }

  resendSmsCode({ docId, clientUuid }: RegistrationAnswer): Promise<unknown> {
    return this.#api.get(`rest/public/client_registration/send_again?${query({ id: docId, clientUuid })}`);
  }
}
