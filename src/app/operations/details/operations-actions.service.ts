import { inject, Injectable } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { query } from '@app/core/utils/query';
import { getArray, isFilled, withTexts } from '@app/core/utils/values';
import type { DocumentAction, RepeatRecord } from '@app/documents/documents.types';
import type { DisplayedDocument } from '@app/documents/shared/document-rows';
import { ProductsService } from '@app/accounts/products.service';
import type { Product } from '@app/accounts/products.types';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { kindOf, latestDocuments } from '../operation-kinds';
import { OperationsStore } from '../operations-store.service';
import type { Operation } from '../operations.types';
import { documentDetails } from './document-details-builders';

export interface OperationActionsResult {
  actions: DocumentAction[];
  details?: InfoListItem[];
  repeat?: RepeatRecord;
}

/** A document, under the name of its kind. */
type DocumentModel = Readonly<Record<string, DisplayedDocument | readonly DisplayedDocument[]>>;

/** What the customer can do with an operation of the past. */
@Injectable({ providedIn: 'root' })
export class OperationsActions {
  readonly #api = inject(ApiService);
  readonly #products = inject(ProductsService);
  readonly #store = inject(OperationsStore);

  async getOperationActions(operation: Operation): Promise<OperationActionsResult> {
    const { tranCode, tranType } = operation.transactionInfo;
    const hasDocument = await this.#hasDocument(operation);
    const products = await this.#products.getProducts();
    const model = hasDocument ? await this.loadDocumentModel(tranType, tranCode) : undefined;
    const [document] = getArray(Object.values(model ?? {})[0]);

    const details = this.#details(model, products, operation, operation.declineInfo || document?.['declineInfo']);
    // A document that can't be read can't be ordered again; it can still be kept as a favourite.
    const actions = (hasDocument ? this.getDocumentsActions(tranType) : []).filter(
      (action) => action !== 'replay' || isFilled(document),
    );
    return {
      actions: details ? ['details', ...actions] : actions,
      details,
      repeat: actions.includes('favorites') ? { docType: tranType, docModel: withTexts(document ?? {}) } : undefined,
    };
  }

  getDocumentsActions(docType: string): DocumentAction[] {
    return [...(kindOf(docType).actions ?? [])];
  }

  getDetailsFormDocumentModel(
    model: DocumentModel | undefined,
    products: readonly Product[],
    operation: Operation,
  ): InfoListItem[] {
    const [key = ''] = Object.keys(model ?? {});
    const [document] = getArray(model?.[key]);
    return document ? documentDetails(key, document, { products, operation }) : [];
  }

  loadDocumentModel(docType: string, docIds: string): Promise<DocumentModel> {
    const docModule = docType === 'best2pay_transfer' ? 'best2pay' : 'tarnisfl';
    const params = query({ doc_module: docModule, doc_type: docType, doc_ids: docIds });
    return this.#api.get(`rest/personal/document/visual/byid?${params}`);
  }

  /** Whether the operation has a document at this bank. Statistics also list operations from other systems. */
  async #hasDocument({ transactionInfo: { datasourceExtRef, tranType } }: Operation): Promise<boolean> {
    // By its type the bank finds it.
    if (!tranType) return false;
    return datasourceExtRef === latestDocuments || datasourceExtRef === (await this.#store.getSourceRef());
  }

  #details(
    model: DocumentModel | undefined,
    products: readonly Product[],
    operation: Operation,
    reason?: string,
  ): InfoListItem[] | undefined {
    const rows = this.getDetailsFormDocumentModel(model, products, operation);
    const title = 'Причина отказа';
    if (reason && !rows.some((row) => row.title === title)) rows.push({ title, value: reason });
    return rows.length ? rows : undefined;
  }
}
