import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { getArray } from '@app/core/utils/values';
import { DocumentService } from '@app/documents/document.service';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import { ProductsService } from '@app/accounts/products.service';
import type { Product } from '@app/accounts/products.types';

/** An early repayment as it was applied for, or kept as a draft. */
export interface SavedRepayment {
  readonly id: string;
  /** The credit. */
  readonly corrAccId: string;
  readonly repaymentType?: string | number;
  readonly repaymentAmount?: string | number;
  /** "2027-03-05" */
  readonly repaymentDate?: string;
  readonly agreeRules?: string | boolean;
}

/** What the page "product/repayment-credit" takes: the credit itself, or an earlier application for it. */
export interface RepaymentState {
  readonly credit: Pick<Product, 'id' | 'creditInformation'> &
    ({ readonly prefill?: undefined } | (SavedRepayment & { readonly prefill: true }));
}

export interface RepaymentType {
  readonly value: number;
  readonly caption: string;
}

const types: readonly RepaymentType[] = [
  { value: 1, caption: 'Частичное, с уменьшением срока' },
  { value: 2, caption: 'Частичное, с уменьшением платежа' },
  { value: 3, caption: 'Полное' },
];

/** The types by the `repaymentTypeConditions` of a credit. Any other value, or none, allows them all. */
const allowed: Readonly<Record<string, readonly number[] | undefined>> = { 0: [], 1: [1, 3], 2: [2, 3] };

export const repaymentTypeOptions = (conditions: string | undefined): RepaymentType[] =>
  types.filter(({ value }) => allowed[conditions ?? '']?.includes(value) ?? true);

export interface RepaymentCreditRequest {
  readonly accId: string;
  /** The credit. */
  readonly corrAccId: string;
  readonly repaymentType: number;
  readonly repaymentAmount: string | null;
  /** "2027-03-05" */
  readonly repaymentDate?: string;
  readonly agreeRules: boolean;
  /** Only kept, and never confirmed. */
  readonly draft: boolean;
}

export interface CreatedRepayment extends OrderedDocument {
  /** The number of the account that is debited. */
  readonly accNumber?: string;
}

interface RepaymentSettings {
  readonly docSettings: readonly DocSetting[];
  readonly credits: readonly Product[];
}

export interface RepaymentDate {
  readonly repaymentDate?: string;
  /** The whole debt on that day. */
  readonly repaymentAmountFull?: string;
}

const path = 'rest/personal/request/process/repayment_credit';

/** Early repayment of credits. */
@Injectable({ providedIn: 'root' })
export class RepaymentCreditService {
  readonly #api = inject(ApiService);
  readonly #documents = inject(DocumentService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);

  /** The customer's credits as they stand now, and what the bank asks for. */
  async getListOfProducts(): Promise<RepaymentSettings> {
    const [settings, answer] = await Promise.all([
      this.#api.get<{ docSettings?: DocSetting[] | DocSetting } | null>(`${path}/info/products`),
      this.#api.get<{ credit?: Product[] | Product } | null>('rest/personal/credit?sync_credits=true'),
    ]);
    const credits = this.#products.prepareProducts({ credits: answer?.credit });
    return { docSettings: getArray(settings?.docSettings), credits };
  }

  getRepaymentCreditDate(corrAccId: string, repaymentType: number): Promise<RepaymentDate | null> {
    return this.#api.post(`${path}/repayment_date`, { corrAccId, repaymentType });
  }

  pay(request: RepaymentCreditRequest): Promise<CreatedRepayment> {
    return this.#api.post(path, request);
  }

  /** Opens an application of the history anew, filled as it was. Fails when it or its credit can't be had. */
  async navigate({ id }: { readonly id: string }): Promise<void> {
    const saved = await this.#documents.getDoc<SavedRepayment>('tarnisfl', 'request_repayment_credit', id);
    const product = await this.#products.getProduct(saved.corrAccId);
    if (!product) throw { errorText: 'Кредит не найден' };
    const { repaymentTypeConditions } = product.creditInformation ?? {};
    await this.#navigation.forward('product/repayment-credit', {
      credit: { prefill: true, creditInformation: { repaymentTypeConditions }, ...saved },
    });
  }
}
