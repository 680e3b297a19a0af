import { Injectable, inject } from '@angular/core';
import { ProductsService } from '@app/accounts/products.service';
import { ApiService } from '@app/core/api/api.service';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { query } from '@app/core/utils/query';
import { getArray, getRecords, withTexts } from '@app/core/utils/values';
import type { ConversionAnswer, PaymentCatalogueItem, PaymentGroup, Provider } from './payments.types';

interface CatalogueAnswer {
  groups?: PaymentGroup | PaymentGroup[];
  paymentServices?: Provider | Provider[];
}

interface HelpAnswer {
  articleDataList?: Help | Help[];
}
interface Help {
  fieldName: string;
  text: string;
}

/** Look-ups that several payment screens share: providers, conversion, scanned codes, help. */
@Injectable({ providedIn: 'root' })
export class PaymentsService {
  readonly #api = inject(ApiService);
  readonly #groups = new CustomerCache<readonly PaymentGroup[]>();

  /** The binding through which the open payment by QR code is made. */
  readonly sbpSubscriptionId$ = inject(ProductsService).sbpSubscriptionId$;

  /** The top groups of providers. Their names may break at a slash. */
  async getPaymentGroups(): Promise<PaymentGroup[]> {
    const groups = await this.#loadGroups();
    return groups.map(withTexts).map((group) => ({ ...group, name: (group.name ?? '').replace(/\s*\/\s*/g, ' / ') }));
  }

  async getAllGroups(): Promise<PaymentCatalogueItem[]> {
    return this.#items({ groups: [...(await this.#loadGroups())] });
  }

  async getGroupById(id: string): Promise<PaymentCatalogueItem[]> {
    return this.#items(await this.#search({ group_id: id }));
  }

  async searchPayments(text: string, groupId?: string): Promise<PaymentCatalogueItem[]> {
    return this.#items(await this.#search({ group_id: groupId || undefined, text: text.trim() }));
  }

  /** The whole address of a picture; empty where the bank names none. */
  getPaymentImage(path?: string): string {
    return path ? `${this.#api.API_URL}/${path}` : '';
  }

  /** Help texts of a payment form, by field. */
  async getContextHelps(docType: string, body: object): Promise<Record<string, string>> {
    const service = query({
      service: 'context_help_filter',
      doc_module: 'tarnisfl',
      doc_type: docType,
      widget_type: 'document_update',
      format: 'wiki',
    });
    const answer = await this.#api.post<HelpAnswer | null>(`public/json?${service}`, body);
    return Object.fromEntries(getArray<Help>(answer?.articleDataList).map(({ fieldName, text }) => [fieldName, text]));
  }

  /** `currency` is the one of the amount. */
  getConversion(
    creditCurrency: string,
    debitCurrency: string,
    amount: string | number,
    currency: string,
  ): Promise<ConversionAnswer> {
    const params = { debit_currency: debitCurrency, credit_currency: creditCurrency, currency, amount };
    return this.#api.get(`rest/personal/conversion?${query(params)}`);
  }

  /** The document that a scanned code stands for. The code goes as Base64 text. */
  async getDataFromQRCode<T = Record<string, unknown>>(base64: string): Promise<T | null | undefined> {
    const answer = await this.#api.post<{ docs?: T | T[] } | null>('rest/personal/qr/base64', base64);
    return answer?.docs ? getArray<T>(answer.docs)[0] : (answer as T | null);
  }

  #loadGroups(): Promise<readonly PaymentGroup[]> {
    return this.#groups.get('', async () => getRecords((await this.#search({})).groups));
  }

  async #search(params: { group_id?: string; text?: string }): Promise<CatalogueAnswer> {
    const path = 'rest/personal/payment_services/search';
    const search = query(params);
    return (await this.#api.get<CatalogueAnswer | null>(search ? `${path}?${search}` : path)) ?? {};
  }

  #items({ groups, paymentServices }: CatalogueAnswer): PaymentCatalogueItem[] {
    const item = ({ id, name, image }: PaymentGroup) => ({ id, title: name, image: this.getPaymentImage(image) });
    return [
      ...getRecords(groups).map((group) => ({ ...item(group), type: 'group' as const })),
      ...getRecords(paymentServices).map((service) => ({
        ...item(service),
        type: 'service' as const,
        serviceObject: service,
      })),
    ];
  }
}
