import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { HttpAnswer } from '@app/core/api/api.types';
import { query } from '@app/core/utils/query';
import { isFilled } from '@app/core/utils/values';
import type { Attachment, DocumentRecord } from './documents.types';
import { poll, readsIn } from './poll';
import { sendFiles } from './shared/send-files';

/** The bank has answered, and its answer holds no document. */
export const documentNotFound = { errorText: 'Документ не найден' } as const;

/** Documents at the bank: reading and following them, their files and prints. */
@Injectable({ providedIn: 'root' })
export class DocumentService {
  readonly #api = inject(ApiService);

  /** Sends the document's print form to an e-mail address. */
  sendByEmail(body: { documentId: string; address: string; format: 'pdf' }): Promise<{ errorText?: string } | null> {
    return this.#api.post('rest/personal/print_form/send/email', body);
  }

  /** After a failure a further call sends only the files that are missing. */
  saveAttachments(documentId: string, files: readonly Attachment[]): Promise<void> {
    return sendFiles(documentId, files, ({ name, file }) => {
      const form = new FormData();
      form.append('file', file, name);
      form.append('id', documentId);
      return this.#api.post('rest/personal/attachment', form);
    });
  }

  /** Currency exchange. An empty body asks what the form needs, a full one creates the document. */
  loadSelfconvData<T>(body: object): Promise<T> {
    return this.#api.post('rest/personal/document/create/selfconv', body);
  }

  /** One form for several documents, too: their ids are joined by ",", which the bank expects as it is. */
  getDocPdf(ids: string): Promise<Blob> {
    const params = query({ doc_ids: ids }).replaceAll('%2C', ',');
    return this.#api.get(`rest/personal/print/pdf?${params}`, { responseType: 'blob' });
  }

  getSchedulePdf(accountId: string): Promise<HttpAnswer<Blob>> {
    const path = `rest/personal/payment_schedule/print?${query({ account_id: accountId })}`;
    return this.#api.get<Blob>(path, { responseType: 'blob', observe: 'response' });
  }

  /** One document, or for several ids their list. `visual`: with the captions that the bank shows itself. */
  async getDoc<T = DocumentRecord>(
    docModule: string,
    docType: string,
    ids: string | readonly string[],
    visual = false,
  ): Promise<T> {
    const path = visual ? 'document/visual/byid' : 'document/byid';
    const params = query({ doc_module: docModule, doc_type: docType, doc_ids: ids });
    const answer = await this.#api.get<Record<string, T> | null>(`rest/personal/${path}?${params}`);
    const [found] = Object.values(answer ?? {});
    if (!isFilled(found)) throw documentNotFound;
    return found;
  }

  /**
   * Reads the document every two seconds, first after two, until its status is one of `statuses` (without them: until it
   * is no longer on its way) or the time is up, and delivers what was read last.
   * @spare
   */
  getDocWithStatus<T extends DocumentRecord = DocumentRecord>(
    docModule: string,
    docType: string,
    id: string,
    maxSec?: number,
    statuses?: readonly string[],
    visual = false,
  ): Promise<T> {
    const isFinal = ({ status }: DocumentRecord): boolean => {
      const current = status?.toLowerCase();
      return !!current && (statuses ? statuses.includes(current) : !current.includes('send'));
    };
    return poll(() => this.getDoc<T>(docModule, docType, id, visual), isFinal, { times: readsIn(maxSec) });
  }
}
