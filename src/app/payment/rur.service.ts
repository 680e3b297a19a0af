import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { UserDataService } from '@app/core/customer/user-data.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { query } from '@app/core/utils/query';
import { getArray, getRecords, isFilled } from '@app/core/utils/values';
import type { DocumentInitAnswer } from '@app/documents/documents.types';
import { PaymentsService } from '@app/documents/payments.service';
import { ProductsService } from '@app/accounts/products.service';
import type {
  CorrDirection,
  CorrType,
  NdsType,
  RecipientInfo,
  RecipientKey,
  RurInitData,
  Suggestion,
} from './rur.types';

const unknownClient = '1007';

const notFound: Readonly<Record<RecipientKey, string>> = {
  account: 'Клиент по указанному номеру счёта не найден. Проверьте правильность введённых данных',
  card: 'Клиент по указанному номеру карты не найден. Проверьте правильность введённых данных',
  phone: 'Клиент по заданному номеру телефона не найден или превышен лимит попыток поиска',
};

/** Ruble transfers. */
@Injectable({ providedIn: 'root' })
export class RurService {
  readonly #api = inject(ApiService);
  readonly #payments = inject(PaymentsService);
  readonly #products = inject(ProductsService);
  readonly #userData = inject(UserDataService);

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

  getCorrInfoByAccNumber(accountNumber: string, corrType: CorrType): Promise<RecipientInfo> {
    const answer =
      corrType === 'fl'
        ? this.#userData.getCorr(accountNumber, corrType)
        : this.#userData.getCorrInfoByAccNumber(accountNumber);
    return this.#found(answer, 'account');
  }

  getCorrInfoByCardNumber(cardNumber: string, corrType: CorrType): Promise<RecipientInfo> {
    const answer =
      corrType === 'fl'
        ? this.#userData.getClientInfoByCard(cardNumber)
        : this.#userData.getCorrInfoByCardNumber(cardNumber);
    return this.#found(answer, 'card');
  }

  /** Eleven digits. */
  getCorrInfoByPhone(phone: string): Promise<RecipientInfo> {
    return this.#found(this.#userData.getCorrInfoByPhone(phone), 'phone');
  }

  /** The bank has one error code for any unknown client: this says which of the numbers was not found. */
  checkError(error: unknown, key: RecipientKey | undefined): unknown {
    const code = (error as { error?: { errorCode?: unknown } } | null | undefined)?.error?.errorCode;
    return key && String(code) === unknownClient ? { errorCode: unknownClient, errorText: notFound[key] } : error;
  }

  getContextHelps(corrDirection: CorrDirection, corrType: CorrType): Promise<Record<string, string>> {
    const body = { corrDirection, corrType: corrType.toUpperCase() };
    return this.#payments.getContextHelps('doc_pay_transfer_rur', body);
  }

  /** Organisations by their INN ("party"), or parts of a name. */
  async getSuggestions(kind: 'party' | 'fio', body: object): Promise<Suggestion[]> {
    const path = `rest/personal/dadata/suggestions/suggestions/api/4_1/rs/suggest/${kind}`;
    const answer = await this.#api.post<{ suggestions?: Suggestion | Suggestion[] } | null>(path, body);
    return getRecords<Suggestion>(answer?.suggestions);
  }

  async getNDSTypes(): Promise<NdsType[]> {
    return getRecords<NdsType>(await this.#api.publicGet<NdsType[]>('public/json?service=ru_rko_nds_type'));
  }

  async #found(asked: Promise<unknown>, key: RecipientKey): Promise<RecipientInfo> {
    const answer = await asked.catch((error: unknown) => Promise.reject(this.checkError(error, key)));
    if (typeof answer === 'string') return {};
    if (!isFilled(answer)) throw { errorCode: unknownClient, errorText: notFound[key] };
    return answer;
  }
}
