import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { query } from '@app/core/utils/query';
import { getArray } from '@app/core/utils/values';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { DocumentInitAnswer } from '@app/documents/documents.types';
import { PaymentsService } from '@app/documents/payments.service';
import type { ConversionAnswer } from '@app/documents/payments.types';
import { ProductsService } from '@app/accounts/products.service';
import type { ConversionRequest, SelffreeCurrencyMode, SelffreeInitData } from './selffree.types';

/** Transfers between the customer's own products. */
@Injectable({ providedIn: 'root' })
export class SelffreeService {
  readonly #api = inject(ApiService);
  readonly #payments = inject(PaymentsService);
  readonly #products = inject(ProductsService);

  /** An empty body asks what the form needs; "commission" asks for the fee; without a mode the bank acts. */
  loadSelffreePaymentData<T>(body: object, mode?: 'products' | 'commission'): Promise<T> {
    const path = 'rest/personal/document/create/selffree';
    return this.#api.post<T>(mode ? `${path}?${query({ mode })}` : path, body);
  }

  async getSelffreeData(): Promise<SelffreeInitData> {
    const answer = await this.loadSelffreePaymentData<DocumentInitAnswer | null>({}, 'products');
    const accIdProducts = this.#products.prepareProducts(answer?.accIdProducts);
    const corrAccIdProducts = this.#products.prepareProducts(answer?.corrAccIdProducts);
    return {
      accIdProducts,
      accIdCards: this.#products.generateShortProductCards(accIdProducts),
      corrAccIdProducts,
      corrAccIdCards: this.#products.generateShortProductCards(corrAccIdProducts),
      docSettings: getArray<DocSetting>(answer?.docSettings),
    };
  }

  /** With the id of a template in the body that one is rewritten instead. */
  createSelffree(body: object): Promise<CreatedDocument> {
    return this.loadSelffreePaymentData(body);
  }

  getCurrencyRate({ debit_currency, credit_currency, amount, currency }: ConversionRequest): Promise<ConversionAnswer> {
    return this.#payments.getConversion(credit_currency, debit_currency, amount, currency);
  }

  getConversionSelffreeCurrencyMode(debitCurrency: string, creditCurrency: string): Promise<SelffreeCurrencyMode> {
    const pair = query({ debit_currency: debitCurrency, credit_currency: creditCurrency });
    return this.#api.get(`rest/personal/conversion/define_selffree_currency?${pair}`);
  }
}
