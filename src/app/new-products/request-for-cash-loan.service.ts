import { Injectable, inject } from '@angular/core';
import { filter } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import { AuthService } from '@app/core/auth/auth.service';
import type { RfclDocument } from './cash-loan.types';

/** The cash loan that the bank has prepared for the customer, until he signs it. */
@Injectable({ providedIn: 'root' })
export class RequestForCashLoanService {
  readonly #api = inject(ApiService);

  #notificationIsOpened = false;

  constructor() {
    inject(AuthService)
      .userIsLoggedIn$.pipe(filter((signedIn) => !signedIn))
      .subscribe(() => this.updateNotificationState(false));
  }

  /** The invitation to sign has been opened since the sign-in. */
  get notificationIsOpened(): boolean {
    return this.#notificationIsOpened;
  }

  updateNotificationState(opened: boolean): void {
    this.#notificationIsOpened = opened;
  }

  /** Without an `id` nothing waits for a signature. */
  getRfclDocument(): Promise<Partial<RfclDocument> | null> {
    return this.#api.get('rest/personal/kalvord/request_for_cash_loan');
  }
}
