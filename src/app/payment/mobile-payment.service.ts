import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { CustomerSession } from '@app/core/customer/customer-session';
import { query } from '@app/core/utils/query';

/** A group of the payments catalogue that is paid by the phone number alone. */
export interface MobilePaymentGroup {
  name: string;
  /** The picture's full address. */
  image?: string;
  /** Id of the group. */
  link: string;
  fastPay?: string;
}

/** A phone's operator, as far as it is known. Paying takes both ids. */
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

  /** The group chosen in the catalogue. */
  group?: MobilePaymentGroup;
  /** What the customer entered last; nothing for a fresh form. */
  readonly mobileData$ = new BehaviorSubject<Record<string, unknown> | undefined>(undefined);

  constructor() {
    inject(CustomerSession).ended$.subscribe(() => {
      this.group = undefined;
      this.mobileData$.next(undefined);
    });
  }

  /** An empty record when no operator is found for the number. */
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
