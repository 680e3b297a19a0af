import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

/** A group of the payments catalogue that is paid by the phone number alone. */
export interface MobilePaymentGroup {
  name: string;
  /** A whole address. */
  image?: string;
  /** Id of the group. */
  link: string;
  fastPay?: string;
}

/** The top-up of a mobile phone. */
@Injectable({ providedIn: 'root' })
export class MobilePaymentService {
  /** Chosen in the catalogue. */
  group?: MobilePaymentGroup;
  /** What the customer entered last; nothing for a fresh form. */
  readonly mobileData$ = new BehaviorSubject<Record<string, unknown> | undefined>(undefined);
}
