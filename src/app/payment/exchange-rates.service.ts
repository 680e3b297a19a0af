import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { sameCurrency } from '@app/core/utils/money';
import { getRecords } from '@app/core/utils/values';
import { DocumentService } from '@app/documents/document.service';
import type { DocumentInitAnswer } from '@app/documents/documents.types';
import { ProductsService } from '@app/accounts/products.service';
import type { Product } from '@app/accounts/products.types';

/** The rates of one currency, each as the bank sends it. */
export interface CurrencyRate {
  /** Letters: "USD". */
  readonly currencyName: string;
  readonly currencyCode: string;
  /** The bank's buying and selling rates; absent where it doesn't buy or sell. */
  readonly getRate?: string | number;
  readonly putRate?: string | number;
  /** The central bank's rate. */
  readonly cbrfRate?: string | number;
  /** The rates are for so many units. */
  readonly currScale: string;
}

type RateType = 'get' | 'put' | 'cbrf';

interface RateRecord {
  readonly currCode: string;
  readonly currIso: string;
  readonly currRate: string | number;
  readonly currScale?: string;
  readonly rateType?: { readonly code: RateType };
}

interface RatesAnswer {
  readonly currencyRates?: readonly RateRecord[] | RateRecord;
}

/** These currencies are listed first. */
const rateCodeOrder = ['840', '978', '826'];

/** The bank's exchange rates. They are public, so they are kept after a sign-out. */
@Injectable({ providedIn: 'root' })
export class ExchangeRatesService {
  readonly #api = inject(ApiService);
  readonly #documents = inject(DocumentService);
  readonly #products = inject(ProductsService);

  #rates?: readonly CurrencyRate[];

  /**
   * The rates in memory, which are then renewed in the background. With `force`, or when there are none, fresh ones.
   */
  async getRates(force = false): Promise<readonly CurrencyRate[]> {
    const held = this.#rates;
    const fresh = this.loadRates().then((answer) => (this.#rates = sortRates(foldRates(answer))));
    if (force || !held) return fresh;
    fresh.catch((error: unknown) => console.debug('The rates could not be renewed', error));
    return held;
  }

  async loadRates(): Promise<RatesAnswer | null> {
    const answer = await this.#api.publicGet<(RatesAnswer & ApiErrorBody) | null>('rest/public/currency_rate');
    if (answer?.errorCode) throw answer;
    return answer;
  }

  /** The first product in that currency from which an exchange can be paid. */
  async getSelfconvAccProduct(currencyCode: string): Promise<Product | undefined> {
    const answer = await this.#documents.loadSelfconvData<DocumentInitAnswer | null>({});
    const products = this.#products.prepareProducts(answer?.accIdProducts);
    return products.find((product) => sameCurrency(product.currencyCode, currencyCode));
  }
}

const findRateByCodeAndType = (records: readonly RateRecord[], code: string, type: RateType): RateRecord | undefined =>
  records.find(({ currCode, rateType }) => currCode === code && rateType?.code === type);

/** One entry for each currency of the bank's records. */
function foldRates(answer: RatesAnswer | null): CurrencyRate[] {
  const records = getRecords<RateRecord>(answer?.currencyRates);
  return [...new Set(records.map(({ currCode }) => currCode))].map((currencyCode) => {
    const [get, put, cbrf] = (['get', 'put', 'cbrf'] as const).map((type) =>
      findRateByCodeAndType(records, currencyCode, type),
    );
    return {
      currencyName: (get ?? put ?? cbrf)?.currIso ?? currencyCode,
      currencyCode,
      getRate: get?.currRate,
      putRate: put?.currRate,
      cbrfRate: cbrf?.currRate,
      currScale: get?.currScale || put?.currScale || cbrf?.currScale || '1',
    };
  });
}

function sortRates(rates: readonly CurrencyRate[]): CurrencyRate[] {
  const first = rateCodeOrder.flatMap((code) => rates.filter(({ currencyCode }) => currencyCode === code));
  return [...first, ...rates.filter((rate) => !first.includes(rate))];
}
