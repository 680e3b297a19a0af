import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { isSilent } from '@app/core/api/silent-errors';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { errorMessageOf } from '@app/core/utils/errors';
import { readDecimal, sumMoney } from '@app/core/utils/money';
import { query } from '@app/core/utils/query';
import { getArray, getDocSetting, getRecords } from '@app/core/utils/values';
import { AccountLimitsService } from '@app/documents/account-limits.service';
import type { DocumentInitAnswer } from '@app/documents/documents.types';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';
import { ProductsService } from '@app/accounts/products.service';
import { withDerivedFields } from './derived-fields';
import type {
  GisCommission,
  GisCommissionRequest,
  GisFee,
  GisInitData,
  GisPayment,
  InvoiceDocType,
  InvoicesOrder,
} from './gis.types';
import { InvoicesService } from './invoices.service';
import type { ChargesAnswer, GisInvoice, InvoicePayResultItem } from './invoices.types';

const gis = 'rest/personal/gis_gmp';
const sbpInvoice = `${gis}/document/create/doc_invoice_sbp`;
const qrInvoice = 'rest/personal/sbp/invoice_by_qrcode';
const docModule = 'tarnisfl';

/** The settings that tell why a search found nothing. */
const searchErrors = {
  EMPTY_DOCS: 'USER_MESSAGES/WARNING_IF_EMPTY',
  REQUEST_ERROR: 'USER_MESSAGES/IS_NEED_REQUEST_MESSAGE',
};

/** Finds government charges by their number, and pays them. */
@Injectable({ providedIn: 'root' })
export class GisService {
  readonly #api = inject(ApiService);
  readonly #invoices = inject(InvoicesService);
  readonly #limits = inject(AccountLimitsService);
  readonly #products = inject(ProductsService);
  readonly #settings = inject(ServerSettingsService);

  /** At least one charge. Fails with the text that the customer reads. */
  async getCharges(uin: string): Promise<GisInvoice[]> {
    let reason = searchErrors.REQUEST_ERROR;
    try {
      const answer = await this.#api.get<ChargesAnswer | null>(`${gis}/getchargers?${query({ uin })}`);
      const charges = getRecords<GisInvoice>(answer?.docs);
      if (charges.length) return charges.map(withDerivedFields);
      reason = searchErrors.EMPTY_DOCS;
    } catch (error) {
      if (isSilent(error)) throw error;
    }
    throw { errorText: await this.#searchMessage(reason) };
  }

  getInvoiceProducts(): Promise<GisInitData> {
    return this.#initData(this.#api.post(`${gis}/invoice`, {}));
  }

  getSbpInvoiceProducts(): Promise<GisInitData> {
    return this.#initData(this.#api.get(`${sbpInvoice}/info/products`));
  }

  /** Never fails. */
  async getQrSbpInvoiceSettings(): Promise<GisInitData> {
    try {
      return await this.#initData(this.#api.get(`${qrInvoice}/products`));
    } catch (error) {
      return { products: [], docSettings: [], failed: true, error };
    }
  }

  /**
   * None when the bank doesn't answer.
   * @spare
   */
  async getQrSbpInvoiceDocSettings(): Promise<DocSetting[]> {
    const answer = await this.#api.get<DocumentInitAnswer | null>(`${qrInvoice}/setup`).catch(() => null);
    return getArray<DocSetting>(answer?.docSettings);
  }

  // The fee of a payment. Like the fee requests below, it never fails.

  calculateInvoiceCommission(payment: GisCommissionRequest): Promise<GisCommission> {
    return this.#commission(`${gis}/invoice?mode=commission`, payment);
  }

  /** One fee for all payments together. */
  calculateSbpInvoiceCommission(payments: readonly GisCommissionRequest[]): Promise<GisCommission> {
    return this.#commission(`${sbpInvoice}/commission`, payments);
  }

  calculateInvoiceQrSbpCommission(payment: GisCommissionRequest): Promise<GisCommission> {
    return this.#commission(`${qrInvoice}/commission`, payment);
  }

  /** The fee, and whether the account may pay it together with the amount. One that can't be told counts as none. */
  async withLimit(
    asked: Promise<GisCommission>,
    { accId, amount }: GisCommissionRequest,
    docType: InvoiceDocType,
  ): Promise<GisFee> {
    const fee = await asked;
    const total = sumMoney(amount, fee.amount);
    return { ...fee, limitError: await this.#limits.limitError({ accId, docType, amount: total }) };
  }

  /** Creates the document that pays one charge. */
  async payGisPayment(payment: GisPayment, isSbp: boolean, isQrSbp = false): Promise<OrderedDocument> {
    if (isQrSbp) return created(await this.payInvoiceQrSbp(payment), 'doc_invoice_qr_sbp');
    if (isSbp) return created(await this.payInvoiceSbp([payment]), 'doc_invoice_sbp');
    return created(await this.#invoices.payInvoice(payment), 'doc_invoice');
  }

  /** Creates a document for each charge that the bank takes. Without any there is no `id`. */
  async paySpbInvoices(payments: readonly GisPayment[]): Promise<InvoicesOrder> {
    const items = await this.payInvoiceSbp(payments);
    const ids = items.flatMap(({ docId }) => docId ?? []);
    return { id: ids[0] ?? '', ids, docModule, docType: 'doc_invoice_sbp', items };
  }

  /** An answer without items refuses all charges, perhaps with words of its own. */
  async payInvoiceSbp(payments: readonly GisPayment[]): Promise<InvoicePayResultItem[]> {
    type Answer = { invoices?: InvoicePayResultItem | InvoicePayResultItem[] } | null;
    const answer = await this.#api.post<Answer>(sbpInvoice, payments);
    const items = getRecords<InvoicePayResultItem>(answer?.invoices);
    if (!items.length) throw { errorText: errorMessageOf(answer, '') };
    return items;
  }

  /** Completes the document that the scanned code has made. */
  payInvoiceQrSbp(payment: GisPayment): Promise<unknown> {
    return this.#api.post(`${qrInvoice}/update`, payment);
  }

  /** Fast payments can't pay this charge. */
  isRequisiteCodeError({ requisiteCheckCode }: GisInvoice): boolean {
    return !requisiteCheckCode || requisiteCheckCode.includes('SBPError');
  }

  isEnabledSbpPayInvoices(): Promise<boolean> {
    return this.#settings.isEnabledSetting('SERVICES/FL', 'SBP/PAY/INVOICE');
  }

  async #searchMessage(name: string): Promise<string> {
    try {
      const { docSettings } = await this.#api.post<DocumentInitAnswer>(`${gis}/invoice?mode=products`, {});
      return getDocSetting(docSettings, name) ?? '';
    } catch (error) {
      if (isSilent(error)) throw error;
      return '';
    }
  }

  async #initData(request: Promise<DocumentInitAnswer | null>): Promise<GisInitData> {
    const answer = await request;
    return {
      products: this.#products.generateShortProductCards(this.#products.prepareProducts(answer?.accIdProducts)),
      docSettings: getArray<DocSetting>(answer?.docSettings),
    };
  }

  async #commission(path: string, body: object): Promise<GisCommission> {
    try {
      const answer = await this.#api.post<{ amount?: string } | null>(path, body);
      const amount = readDecimal(answer?.amount || 0);
      // An unreadable fee must not count as zero.
      if (Number.isNaN(amount)) throw new Error(`No amount: ${answer?.amount}`);
      return { ...answer, amount: Math.max(0, amount) };
    } catch (error) {
      return { amount: 0, failed: true, error };
    }
  }
}

/** The bank may refuse in an ordinary answer. */
function created(answer: unknown, docType: InvoiceDocType): OrderedDocument {
  const [first] = getArray<{ id?: string } & InvoicePayResultItem>(answer as never);
  const id = first?.id ?? first?.docId;
  if (!id) throw { errorText: errorMessageOf(first?.error ?? first, '') };
  return { id, docModule, docType };
}
