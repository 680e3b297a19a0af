import { Injectable, inject, signal, type WritableSignal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import { isSilent } from '@app/core/api/silent-errors';
import { CustomerCache, FreshCache } from '@app/core/customer/customer-cache';
import { CustomerSession } from '@app/core/customer/customer-session';
import { errorMessageOf } from '@app/core/utils/errors';
import type { InputMask } from '@app/core/utils/masks';
import { fromKopecks, toKopecks } from '@app/core/utils/money';
import { createMaskFromStringAndDefinitions } from '@app/core/utils/masks';
import { convertDocsObject, getRecords, groupBy } from '@app/core/utils/values';
import { plural } from '@app/core/utils/words';
import { red } from '@app/core/alerts/alert-nodes';
import { unbrokenSum } from '@app/shared/pipes/formats';
import { withDerivedFields } from './derived-fields';
import { invoiceRequisites } from './invoice-requisites';
import type {
  ChargesAnswer,
  DocTypeAnswer,
  DocTypesAnswer,
  GisInvoice,
  IdentityDocType,
  InvoiceListItem,
  InvoicePayResultItem,
  InvoicesAlertMessage,
  PayerAnswer,
  PayerChange,
  PayerDocument,
  PayerDocumentGroup,
} from './invoices.types';

const charges = 'rest/personal/gis_gmp';
const otherGroup = 'Прочее';

/** The customer's government charges, and the documents by which the bank finds them. Lists without a value are not known yet. */
@Injectable({ providedIn: 'root' })
export class InvoicesService {
  readonly #api = inject(ApiService);

  readonly #charges = new FreshCache<ChargesAnswer>();
  readonly #payer = new FreshCache<PayerAnswer | null>();
  readonly #types = new CustomerCache<DocTypesAnswer | null>();

  readonly invoices$ = new BehaviorSubject<InvoiceListItem[] | undefined>(undefined);
  readonly docs$ = new BehaviorSubject<PayerDocument[] | undefined>(undefined);
  readonly docTypes$ = new BehaviorSubject<IdentityDocType[] | undefined>(undefined);

  readonly #searchFailed = signal(false);
  /** The last search for charges ended without an answer: the customer can start another. */
  readonly searchFailed = this.#searchFailed.asReadonly();
  readonly #docsFailed = signal(false);
  /** Whether the last request for the payer's documents, or for their types, ended without an answer. */
  readonly docsFailed = this.#docsFailed.asReadonly();
  readonly #docTypesFailed = signal(false);
  readonly docTypesFailed = this.#docTypesFailed.asReadonly();

  payerId?: string;

  /** Of searches that overlap only the newest is shown. */
  #chargesSearch = {};
  #payerSearch = {};

  constructor() {
    const session = inject(CustomerSession);
    session.resumed$.subscribe(() => {
      // A fine may cost more by now, or be paid: until the bank has told that, there is nothing to tap.
      this.#chargesSearch = {};
      this.invoices$.next(undefined);
    });
    session.ended$.subscribe(() => {
      this.#chargesSearch = {};
      this.#payerSearch = {};
      for (const failed of [this.#searchFailed, this.#docsFailed, this.#docTypesFailed]) failed.set(false);
      this.payerId = undefined;
      for (const list of [this.invoices$, this.docs$, this.docTypes$]) list.next(undefined);
    });
  }

  /** Starts a search. Its outcome is in the lists, or in `searchFailed`. */
  searchInvoices(force = false, forceDocs = false): void {
    void this.searchInvoices$(force, forceDocs).catch(unreported);
  }

  /** Without documents of the payer there is nothing to search by, and the list is empty. */
  async searchInvoices$(force = false, forceDocs = false): Promise<void> {
    const search = (this.#chargesSearch = {});
    this.#searchFailed.set(false);
    if (force) {
      this.#charges.drop();
      this.invoices$.next(undefined);
    }
    try {
      const payer = await this.searchDocs$(forceDocs);
      const answer = getRecords(payer?.docs).length ? await this.getInvoices() : {};
      if (search === this.#chargesSearch) this.setInvoices(answer);
    } catch (error) {
      if (search === this.#chargesSearch) this.#searchFailed.set(true);
      throw error;
    }
  }

  getInvoices(force = false): Promise<ChargesAnswer> {
    return this.#charges.get('', () => this.requestInvoices(), force);
  }

  async requestInvoices(): Promise<ChargesAnswer> {
    const answer = await this.#api.get<ChargesAnswer | null>(`${charges}/invoices`);
    const { docs } = convertDocsObject({ docs: getRecords<GisInvoice>(answer?.docs) }, [
      'additionalData',
      'additionalOffense',
    ]);
    return { docs: docs.map(withDerivedFields) };
  }

  setInvoices(answer?: ChargesAnswer): void {
    this.invoices$.next(this.prepareInvoices(answer));
  }

  prepareInvoices(answer?: ChargesAnswer): InvoiceListItem[] | undefined {
    return (
      answer &&
      getRecords<GisInvoice>(answer.docs).map((info) => ({
        id: info.id ?? '',
        name: info.description,
        category: info.payerIdentifierGroupName || otherGroup,
        amount: info.amount,
        amountOriginal: info.amountOriginal,
        discountSize: info.discountSize,
        currency: info.currCode,
        currCodeIso: info.currCodeIso,
        date: info.invoiceDate,
        icon: 'nalog',
        info,
        selected: signal(false),
      }))
    );
  }

  /** Takes a paid charge out of the list. The next search asks the bank. */
  removeInvoiceManually(id: string): void {
    const list = this.invoices$.value;
    if (!list) return;
    // Drops a search under way: its answer may be from before the payment.
    this.#chargesSearch = {};
    this.#charges.drop();
    this.invoices$.next(list.filter((invoice) => invoice.id !== id));
  }

  /** Pays one charge without fast payments. */
  payInvoice<T = unknown>(body: object): Promise<T> {
    return this.#api.post(`${charges}/invoice`, body);
  }

  getDocs(force = false): Promise<PayerAnswer | null> {
    return this.#payer.get('', () => this.requestDocs(), force);
  }

  requestDocs(): Promise<PayerAnswer | null> {
    return this.#api.get(`${charges}/payer`);
  }

  /** The payer's id, from memory or from the bank. A customer who has never saved a document may have none. */
  async getPayerId(): Promise<string | undefined> {
    return this.payerId ?? (await this.getDocs())?.id;
  }

  setDocs(answer?: PayerAnswer | null): void {
    if (answer) this.payerId = answer.id;
    this.docs$.next(this.prepareDocs(answer));
  }

  prepareDocs(answer?: PayerAnswer | null): PayerDocument[] | undefined {
    if (!answer) return undefined;
    return getRecords(answer.docs).map(({ id, identityDocType, name, docNumber, groupName }) => ({
      identityDocType: String(identityDocType),
      id,
      name,
      docNumber,
      groupName: groupName || otherGroup,
      mask: this.getDocMaskByType(String(identityDocType)),
      payerId: this.payerId,
      type: false,
    }));
  }

  getDocMaskByType(typeId: string): InputMask | undefined {
    return this.docTypes$.value?.find(({ identityDocType }) => identityDocType === typeId)?.mask;
  }

  async searchDocs$(force = false): Promise<PayerAnswer | null> {
    const search = (this.#payerSearch = {});
    if (force) this.docs$.next(undefined);
    const answer = await published(this.#docsFailed, this.getDocs(force));
    // An empty answer is an answer: there are no documents.
    if (search === this.#payerSearch) this.setDocs(answer || { id: this.payerId });
    return answer;
  }

  /** The types come first, so that the documents carry their masks. */
  searchDocs(force = false): void {
    void this.searchDocTypes$()
      .catch(unreported)
      .then(() => this.searchDocs$(force))
      .catch(unreported);
  }

  getDocTypes(force = false): Promise<DocTypesAnswer | null> {
    return this.#types.get('', () => this.requestDocTypes(), force);
  }

  requestDocTypes(): Promise<DocTypesAnswer | null> {
    return this.#api.get(`${charges}/identity_docs`);
  }

  setDocTypes(answer?: DocTypesAnswer | null): void {
    this.docTypes$.next(this.prepareDocTypes(answer));
  }

  prepareDocTypes(answer?: DocTypesAnswer | null): IdentityDocType[] | undefined {
    if (!answer) return undefined;
    return getRecords<DocTypeAnswer>(answer.docs).map((type) => ({
      identityDocType: type.id,
      name: type.name,
      groupName: type.groupName || otherGroup,
      mask: this.getDocTypeMask(type),
      payerId: this.payerId,
      type: true,
    }));
  }

  async searchDocTypes$(): Promise<void> {
    this.setDocTypes((await published(this.#docTypesFailed, this.getDocTypes())) || {});
  }

  /** The payer comes first, so that the types carry his id. */
  searchDocTypes(): void {
    void this.searchDocs$()
      .catch(unreported)
      .then(() => this.searchDocTypes$())
      .catch(unreported);
  }

  getDocTypeMask({ mask, definitions }: DocTypeAnswer): InputMask | undefined {
    if (!mask || !definitions) return undefined;
    const signs = Object.entries(definitions).map(([sign, characters]) => `${sign}:[${characters}]`);
    return createMaskFromStringAndDefinitions(mask, signs.join(';'));
  }

  getGroupedDocs<T extends { groupName: string }>(list: readonly T[]): PayerDocumentGroup<T>[] {
    const groups = groupBy(list, ({ groupName }) => groupName);
    return Array.from(groups, ([name, docs]) => ({ name, icon: 'credit', docs }));
  }

  async sendInvoicesDoc(body: PayerChange): Promise<void> {
    await this.#api.post(`${charges}/change_payer_details`, body);
  }

  async deleteInvoicesDoc(id: string): Promise<void> {
    await this.#api.delete(`rest/personal/delete/document/${encodeURIComponent(id)}`);
  }

  /** @spare */
  getInvoicesRequisites({ info }: Pick<InvoiceListItem, 'info'>): { title: string; value: string }[] {
    return invoiceRequisites(info);
  }

  /** What the customer reads before he confirms the payment of several charges, of which the bank may have refused some. */
  prepareAlertMessage(
    total: number,
    items: readonly InvoicePayResultItem[],
    invoices: readonly InvoiceListItem[],
    note = '',
  ): InvoicesAlertMessage {
    const accepted = items.filter(({ docId }) => docId).length;
    const refused = items.filter(({ docId, error }) => error || !docId);
    const unpaid = invoices.filter(({ info }) =>
      refused.some(({ invoiceIdentifier }) => invoiceIdentifier && invoiceIdentifier === info.invoiceIdentifier),
    );
    const kopecks = unpaid.reduce((rest, { amount }) => rest - toKopecks(amount), toKopecks(total));
    const finalAmount = Number(fromKopecks(kopecks));

    const word = plural(accepted, ['документ', 'документа', 'документов']);
    const sum = `К исполнению ${accepted} ${word} \n Итоговая сумма ${unbrokenSum(finalAmount, 'RUR')} ${note}`.trim();
    const reasons = refused.flatMap(({ error }, index) => {
      const between = index ? ',\n' : accepted ? '\n\n' : '\n';
      return [between, red(errorMessageOf(error, 'Ошибка сервера'))];
    });
    return { message: accepted ? [sum, ...reasons] : reasons, finalAmount };
  }
}

/** Searches run unasked, too: a failure shows in the lists that stay without a value. */
const unreported = (): void => undefined;

/** Sets the signal to whether the request failed. */
async function published<T>(failed: WritableSignal<boolean>, request: Promise<T>): Promise<T> {
  failed.set(false);
  try {
    return await request;
  } catch (error) {
    failed.set(!isSilent(error));
    throw error;
  }
}
