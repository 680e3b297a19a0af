import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { getArray } from '@app/core/utils/values';
import type { CatalogueItem } from './catalogue/banner.types';

/** Applying for credits. */
@Injectable({ providedIn: 'root' })
export class NewCreditService {
  readonly #api = inject(ApiService);
  readonly #types = new CustomerCache<CatalogueItem[]>();

  /** What can be applied for, in the bank's order. */
  getCredits(): Promise<CatalogueItem[]> {
    return this.#types.get('', async () =>
      getArray(await this.#api.get<CatalogueItem[] | CatalogueItem | null>('public/json?service=credit_type')),
    );
  }
}
