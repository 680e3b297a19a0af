import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { CustomerSession } from '@app/core/customer/customer-session';
import { query } from '@app/core/utils/query';

/** A group of the payments catalogue that is paid by the phone number alone. */
export interface MobilePaymentGroup {
  name: string;
  /** A whole address. */
  image?: string;
  /** Id of the group. */
  link: string;
  fastPay?: string;
}

/** Whose phone it is, as far as he is known. Only one with both ids can be paid. */
export interface MobileOperator {
  /** Id of the service. */
  id?: string;
  providerId?: string;
  name?: string;
  image?: string;
}

export interface MobilePaymentRequest {
  /** Ten digits. */
  phone: string;
  amount: string;
  accId: string;
  providerId: string;
  serviceId: string;
  agreeRules?: boolean;
  contactName?: string;
}

/** The top-up of a mobile phone. */
@Injectable({ providedIn: 'root' })
export class MobilePaymentService {
  readonly #api = inject(ApiService);

  /** Chosen in the catalogue. */
  group?: MobilePaymentGroup;
  /** What the customer entered last; nothing for a fresh form. */
  readonly mobileData$ = new BehaviorSubject<Record<string, unknown> | undefined>(undefined);

  constructor() {
    inject(CustomerSession).ended$.subscribe(() => {
      this.group = undefined;
      this.mobileData$.next(undefined);
    });
  }

  /** An empty record when nobody knows this number. */
  searchOperatorByPhone(phone: string): Promise<MobileOperator | null> {
    return this.#api.get(`rest/personal/payment_services/search/by_phone?${query({ phone })}`);
  }

  getServiceCommission(
    providerId: string,
    serviceId: string,
    amount: string,
  ): Promise<{ commissionAmount?: string | number } | null> {
    const params = query({ serviceId, providerId, amount });
    return this.#api.get(`rest/personal/payment_services/calculate_commission?${params}`);
  }

  mobilePayment(body: MobilePaymentRequest): Promise<CreatedDocument> {
    return this.#api.post('rest/personal/payment_services/process_pay/by_phone', body);
  }
}
