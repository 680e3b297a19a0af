import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { query } from '@app/core/utils/query';
import { getArray } from '@app/core/utils/values';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { DocumentInitAnswer } from '@app/documents/documents.types';
import { ProductsService } from '@app/products/products.service';
import type { Product, ShortProductCard } from '@app/products/products.types';

export interface RurInitData {
  accIdProducts: Product[];
  accIdCards: ShortProductCard[];
  docSettings: DocSetting[];
}

/** Ruble transfers. */
@Injectable({ providedIn: 'root' })
export class RurService {
  readonly #api = inject(ApiService);
  readonly #products = inject(ProductsService);

  /** An empty body asks what the form needs; the mode "commission" asks for the fee; without one the bank acts. */
  loadRurPaymentData<T>(body: object = {}, params: { mode?: 'commission' } = {}): Promise<T> {
    const path = 'rest/personal/document/create/pay_transfer_rur';
    const search = query(params);
    return this.#api.post<T>(search ? `${path}?${search}` : path, body);
  }

  async getRurData(): Promise<RurInitData> {
    const answer = await this.loadRurPaymentData<DocumentInitAnswer | null>();
    const accIdProducts = this.#products.prepareProducts(answer?.accIdProducts);
    return {
      accIdProducts,
      accIdCards: this.#products.generateShortProductCards(accIdProducts),
      docSettings: getArray<DocSetting>(answer?.docSettings),
    };
  }

  /** With the id of a template in the body that one is rewritten instead. */
  createRur(body: object): Promise<CreatedDocument> {
    return this.loadRurPaymentData(body);
  }
}
