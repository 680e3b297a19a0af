import { Injectable, inject } from '@angular/core';
import { PrefixedApiService } from '@app/core/api/prefixed-api.service';
import { newestDay, revertFormatDateDMY } from '@app/core/utils/dates';
import { readDecimal } from '@app/core/utils/money';
import { getRecords, isLogical, isTruthy, listByType, readMembers } from '@app/core/utils/values';
import { sendFiles } from '@app/documents/shared/send-files';
import type { SelectItem } from '@app/dynamic-forms/field-config.types';
import type {
  DcAttachmentUpload,
  DcCreateResult,
  DcDictionaryItem,
  DcDocument,
  DcDocumentRequest,
  DcField,
  DcFieldGroup,
  DcListItem,
  DcPeriod,
  DcRecalcResult,
  DcSearchContext,
  DcTemplateGroup,
  DcTemplateType,
} from './dc.types';

export const pageSize = 15;

/** An answer without a body is an empty text, and no entry. */
const listOf = <T>(answer: T | T[] | undefined): T[] => listByType(answer || undefined);

function readField(field: DcField): DcField {
  const value = field.type === 'LOGICAL' && isLogical(field.value) ? isTruthy(field.value) : field.value;
  return readMembers(
    { ...field, value },
    {
      ...{ mandatory: isTruthy, visible: isTruthy, readonly: isTruthy, interactive: isTruthy },
      ...{ order: Number, orderInLine: Number, width: Number },
      dicItems: getRecords,
    },
  );
}

const readGroup = (group: DcFieldGroup): DcFieldGroup =>
  readMembers(group, {
    ...{ index: Number, order: Number, maxCount: readDecimal, visible: isTruthy },
    fields: (fields) => getRecords(fields).map(readField),
  });

const readDocument = <T extends DcDocument | DcRecalcResult | null>(answer: T): T =>
  answer && { ...answer, fieldGroups: getRecords(answer.fieldGroups).map(readGroup) };

/** The bank's document constructor: references and applications by templates. */
@Injectable({ providedIn: 'root' })
export class DcService {
  readonly #api = inject(PrefixedApiService);

  async getTemplateGroups(): Promise<DcTemplateGroup[]> {
    return listOf(await this.#api.get<DcTemplateGroup[]>('doc_maker/template/groups'));
  }

  async getTemplateTypes(code: string): Promise<DcTemplateType[]> {
    return listOf(await this.#api.get<DcTemplateType[]>(`doc_maker/template/group/${encodeURIComponent(code)}`));
  }

  /** All groups, the first one with its templates. */
  async getTemplates(): Promise<DcTemplateGroup[]> {
    const [first, ...others] = await this.getTemplateGroups();
    const items = first?.code ? await this.getTemplateTypes(first.code) : [];
    return [{ ...first, items }, ...others];
  }

  getGroupItems(code: string): Promise<DcTemplateType[]> {
    return this.getTemplateTypes(code);
  }

  async getDocByTemplate(kind: string): Promise<DcDocument> {
    return readDocument(await this.#api.get<DcDocument>(`doc_maker/doc_by_template/${encodeURIComponent(kind)}`));
  }

  async getDcDocById(id: string): Promise<DcDocument> {
    return readDocument(await this.#api.get<DcDocument>(`doc_maker/doc/${encodeURIComponent(id)}/last_version`));
  }

  async getDocReCalc(request: DcDocumentRequest): Promise<DcRecalcResult | null> {
    return readDocument(await this.#api.post<DcRecalcResult | null>('doc_maker/doc/recalc', request));
  }

  createDoc(request: DcDocumentRequest): Promise<DcCreateResult> {
    return this.#api.post('doc_maker', request);
  }

  /** All at once, and after a failure those alone that are missing. `anew`: the document has lost the files it had. */
  attachDocFiles(docId: string, uploads: readonly DcAttachmentUpload[], anew: boolean): Promise<void> {
    return sendFiles(docId, uploads, (upload) => this.attachDocFile(docId, upload), anew);
  }

  attachDocFile(docId: string, { group, index, field, name, file }: DcAttachmentUpload): Promise<unknown> {
    const body = new FormData();
    body.append('file', file, name);
    const place = [docId, group, index, field].map(encodeURIComponent).join('/');
    return this.#api.post(`doc_maker/attach/${place}`, body);
  }

  async getContextSearch(context: DcSearchContext, fieldValue: string): Promise<SelectItem[]> {
    const body = { ...context, fieldValue };
    const found = await this.#api.post<DcDictionaryItem[]>('doc_maker/field/context/search', body);
    return listOf(found).map(({ code, caption = '', description }) => ({
      value: code,
      caption,
      description,
    }));
  }

  createContextFunction(context: DcSearchContext): (text: string) => Promise<SelectItem[]> {
    return (text) => this.getContextSearch(context, text);
  }

  async getDcList({ beginDate, endDate }: DcPeriod, page = 0): Promise<DcListItem[]> {
    const [dateFrom, end, today] = [beginDate, endDate, new Date()].map((date) => revertFormatDateDMY(date, '-'));
    const answer = await this.#api.post<{ list?: DcListItem | DcListItem[] } | null>('pageable/document/visual/page', {
      docModule: 'doc_maker',
      docType: 'veltrane_document',
      filter: { dateTo: end === today ? newestDay() : end, dateFrom },
      page: { number: page, size: pageSize },
      sorting: [{ field: 'docDate', order: 'DESC' }],
    });
    return listOf(answer?.list);
  }

  /** The bank may refuse with a text in an ordinary answer. */
  async deleteDocument(id: string): Promise<void> {
    const path = `delete/document/${encodeURIComponent(id)}`;
    const answer = await this.#api.delete<{ errorText?: string } | null>(path);
    if (answer?.errorText) throw answer;
  }
}
