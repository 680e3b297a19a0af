import { Injectable, inject } from '@angular/core';
import { PrefixedApiService } from '@app/core/api/prefixed-api.service';
import { revertFormatDateDMY } from '@app/core/utils/dates';
import { listByType } from '@app/core/utils/values';
import type { DcListItem, DcPeriod, DcTemplateGroup, DcTemplateType } from './dc.types';

const pageSize = 15;

/** The bank's document constructor: references and applications by templates. */
@Injectable({ providedIn: 'root' })
export class DcService {
  readonly #api = inject(PrefixedApiService);

  async getTemplateGroups(): Promise<DcTemplateGroup[]> {
    return listByType(await this.#api.get<DcTemplateGroup[]>('doc_maker/template/groups'));
  }

  async getTemplateTypes(code: string): Promise<DcTemplateType[]> {
    return listByType(await this.#api.get<DcTemplateType[]>(`doc_maker/template/group/${encodeURIComponent(code)}`));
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

  async getDcList({ beginDate, endDate }: DcPeriod, page = 0): Promise<DcListItem[]> {
    const answer = await this.#api.post<{ list?: DcListItem | DcListItem[] } | null>('pageable/document/visual/page', {
      docModule: 'doc_maker',
      docType: 'veltrane_document',
      filter: { dateTo: revertFormatDateDMY(endDate, '-'), dateFrom: revertFormatDateDMY(beginDate, '-') },
      page: { number: page, size: pageSize },
      sorting: [{ field: 'docDate', order: 'DESC' }],
    });
    return listByType(answer?.list);
  }

  /** The bank may refuse with a text in an ordinary answer. */
  async deleteDocument(id: string | number): Promise<void> {
    const path = `delete/document/${encodeURIComponent(id)}`;
    const answer = await this.#api.delete<{ errorText?: string } | null>(path);
    if (answer?.errorText) throw answer;
  }
}
