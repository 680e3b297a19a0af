import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

@Injectable({ providedIn: 'root' })
export class PaymentsService {
  /** The subscription of the Faster Payments System whose template is being paid. */
  readonly sbpSubscriptionId$ = new BehaviorSubject<string | undefined>(undefined);
}
