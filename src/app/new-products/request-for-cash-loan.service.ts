import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class RequestForCashLoanService {
  updateNotificationState(_opened: boolean): void {
    // No request is known yet.
  }
}
