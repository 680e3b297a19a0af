import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { sameCurrency } from '@app/core/utils/money';
import { query } from '@app/core/utils/query';
import { getArray } from '@app/core/utils/values';
import { DocumentService } from '@app/documents/document.service';
import type { DocumentInitAnswer } from '@app/documents/documents.types';
import type { ConversionAnswer } from '@app/documents/payments.types';
import { ProductsService } from '@app/accounts/products.service';
import type { PickedProduct, Product } from '@app/accounts/products.types';
import { ExchangeRatesService } from './exchange-rates.service';

/** Stands for an account that the customer could open. Its id and `currency` are letters: "USD". */
export interface NewAccountPlaceholder extends PickedProduct {
  readonly productType: 'new';
  readonly currency: string;
  readonly currencyCode: string;
}

export interface ExchangeInitData {
  readonly writeOffProducts: readonly Product[];
  /** The accounts that can be credited, then the placeholders. */
  readonly incomeProducts: readonly (Product | NewAccountPlaceholder)[];
  readonly newAccounts: readonly NewAccountPlaceholder[];
  readonly docSettings: readonly DocSetting[];
}

/** Numeric codes; `currency` is the one of the amount. */
export interface ExchangeQuoteRequest {
  readonly amount: string | number;
  readonly credit_currency: string;
  readonly debit_currency: string;
  readonly currency: string;
}

/** Exchange between the customer's own accounts at the bank's rate. */
@Injectable({ providedIn: 'root' })
export class CurrencyExchangeService {
  readonly #api = inject(ApiService);
  readonly #documents = inject(DocumentService);
  readonly #products = inject(ProductsService);
  readonly #rates = inject(ExchangeRatesService);

  async getInitData(): Promise<ExchangeInitData> {
    const [answer, rates] = await Promise.all([
      this.#documents.loadSelfconvData<DocumentInitAnswer | null>({}),
      this.#rates.getRates(),
    ]);
    const held = this.#products.prepareProducts(answer?.corrAccIdProducts);
    const newAccounts = rates
      .filter((rate) => !held.some(({ currencyCode }) => sameCurrency(currencyCode, rate.currencyCode)))
      .map(({ currencyName, currencyCode }) => this.createNewAccount(currencyName, currencyCode));
    return {
      writeOffProducts: this.#products.prepareProducts(answer?.accIdProducts),
      incomeProducts: [...held, ...newAccounts],
      newAccounts,
      docSettings: getArray<DocSetting>(answer?.docSettings),
    };
  }

  getCurrencyRate(params: ExchangeQuoteRequest): Promise<ConversionAnswer> {
    return this.#api.get(`rest/personal/conversion?${query({ ...params })}`);
  }

  createNewAccount(currencyName: string, currencyCode: string): NewAccountPlaceholder {
    const info = `У вас нет счета в ${currencyName}`;
    return { id: currencyName, productType: 'new', currency: currencyName, currencyCode, info };
  }
}
