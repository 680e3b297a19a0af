import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { query } from '@app/core/utils/query';
import { getArray } from '@app/core/utils/values';
import type { DocumentInitAnswer } from '@app/documents/documents.types';
import { ProductsService } from '@app/accounts/products.service';
import type { ShortProductCard } from '@app/accounts/products.types';

const path = 'rest/personal/payment_services';

/** Payments to providers. The bank leads through them: each answer describes the next form. */
@Injectable({ providedIn: 'root' })
export class ServicePaymentService {
  readonly #api = inject(ApiService);
  readonly #products = inject(ProductsService);

  /** The settings that came with the accounts. */
  readonly mobileSettings$ = new BehaviorSubject<readonly DocSetting[] | undefined>(undefined);

  async getAccounts(): Promise<ShortProductCard[]> {
    const answer = await this.#api.post<DocumentInitAnswer | null>(`${path}/process_pay`, {});
    this.mobileSettings$.next(getArray<DocSetting>(answer?.docSettings));
    return this.#products.generateShortProductCards(this.#products.prepareProducts(answer?.accIdProducts));
  }

  /** Without an action the opening step; `isTemplate` when the target is a template. */
  getServiceForm<T>(targetId?: string, action?: string, body: object = {}, isTemplate = false): Promise<T> {
    if (action === 'update_template') return this.#api.post<T>(`${path}/${action}`, body);
    const params = query({
      target_id: targetId || undefined,
      action: action || undefined,
      is_template: isTemplate || undefined,
    });
    return this.#api.post<T>(params ? `${path}/process_pay?${params}` : `${path}/process_pay`, body);
  }
}
