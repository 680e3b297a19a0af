import { inject, Injectable } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { query } from '@app/core/utils/query';
import { getArray, getRecords } from '@app/core/utils/values';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { GroupedProducts } from '@app/accounts/products.types';
import type {
  AdditionalCardData,
  AdditionalCardDocType,
  AdditionalCardOwner,
  AdditionalCardPrefill,
  AdditionalCardProgramme,
  BankBranch,
} from './additional-card.types';

const request = 'rest/personal/request/process/fl_request_open_addit_card';

/** Orders an additional card for one that the customer has. */
@Injectable({ providedIn: 'root' })
export class AdditionalCardService {
  readonly #api = inject(ApiService);
  readonly #programmes = new CustomerCache<AdditionalCardProgramme[]>();

  /** With an order it creates the document; without one it gets the request's settings. */
  openAdditionalCard(): Promise<DocSetting[]>;
  openAdditionalCard(order: object, mode?: string): Promise<CreatedDocument>;
  async openAdditionalCard(order?: object, mode?: string): Promise<DocSetting[] | CreatedDocument> {
    const path = mode ? `${request}?${query({ mode })}` : request;
    if (order) return this.#api.post<CreatedDocument>(path, order);
    return getArray((await this.#api.post<{ docSettings?: DocSetting | DocSetting[] } | null>(path, {}))?.docSettings);
  }

  /** The offices, or the products that can pay for the card. */
  getAdditionalLists(part: 'branches'): Promise<BankBranch[]>;
  getAdditionalLists(part: 'products'): Promise<GroupedProducts>;
  async getAdditionalLists(part: string): Promise<BankBranch[] | GroupedProducts> {
    const answer = await this.#api.get<{
      bankBranch?: BankBranch | BankBranch[];
      accIdProducts?: GroupedProducts;
    } | null>(`${request}/info/${part}`);
    return answer?.accIdProducts ?? getRecords(answer?.bankBranch);
  }

  /**
   * The kinds of additional cards for that card. Cached, so that the form reuses the answer of the screen before it.
   */
  getAdditionalCardProducts(cardId: string, refresh = false): Promise<AdditionalCardProgramme[]> {
    return this.#programmes.get(cardId, () => this.#requestProgrammes(cardId), refresh);
  }

  /** @spare */
  resetAdditionalCardCache(): void {
    this.#programmes.drop();
  }

  getAdditionalPrefill(question: object): Promise<AdditionalCardPrefill> {
    return this.#api.post(`${request}/prefill`, question);
  }

  async getAdditionalCardDocs(): Promise<AdditionalCardDocType[]> {
    const path = `${request}/info/ru_rko_identity_doc_type_taxes`;
    return getRecords(await this.#api.get<AdditionalCardDocType | AdditionalCardDocType[] | null>(path));
  }

  async getAdditionalCardData(cardId: string, owner: AdditionalCardOwner): Promise<AdditionalCardData> {
    const [docSettings, branches, accIdProducts, programmes, prefill, docTypes] = await Promise.all([
      this.openAdditionalCard(),
      this.getAdditionalLists('branches'),
      this.getAdditionalLists('products'),
      this.getAdditionalCardProducts(cardId),
      this.getAdditionalPrefill({ maincardId: cardId }) as Promise<AdditionalCardPrefill | null>,
      owner === 'another' ? this.getAdditionalCardDocs() : [],
    ]);
    // Without a proposal the form begins empty.
    return { docSettings, branches, accIdProducts, programmes, prefill: prefill ?? {}, docTypes };
  }

  async #requestProgrammes(cardId: string): Promise<AdditionalCardProgramme[]> {
    const answer = await this.#api.get<{ list?: AdditionalCardProgramme | AdditionalCardProgramme[] } | null>(
      `${request}/info/progcards?${query({ cardId })}`,
    );
    return getRecords(answer?.list);
  }
}
