import { inject, Injectable, signal } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { CustomerSession } from '@app/core/customer/customer-session';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { query } from '@app/core/utils/query';
import type { LastDocumentsAnswer, StatisticsAnswer } from './operations-answer.types';
import type { Operation, OperationsRequest, PfmSettings } from './operations.types';
import { PrepareOperationsService } from './prepare-operations.service';

const lastDocumentStatuses = [
  'end',
  'for_send',
  'for_send_abs',
  'for_send_ps',
  'send',
  'cancel',
  'decline',
  'for_decline',
  'for_cancel',
  'for_send_sbp',
  'send_ps',
  'send_sbp',
  'resend_sbp',
  'antifraud_suspicious',
  'antifraud_decline',
  'processing_registration',
  'send_abs',
  'draft',
  'no_response_sbp',
] as const;

/** The operations of one period: from the spending statistics, or from the last documents where those are off. */
@Injectable({ providedIn: 'root' })
export class OperationsStore {
  readonly #api = inject(ApiService);
  readonly #prepare = inject(PrepareOperationsService);
  readonly #switches = inject(ServerSettingsService);
  readonly #settings = new CustomerCache<PfmSettings>();

  readonly #operations = signal<readonly Operation[] | undefined>(undefined);
  readonly #failed = signal(false);
  readonly #usePFM = signal(false);

  /** Nothing before the first search and while one is under way. */
  readonly operations = this.#operations.asReadonly();
  /** The list is empty because the request failed. */
  readonly failed = this.#failed.asReadonly();
  /** Whether the latest search asked for statistics. */
  readonly usePFM = this.#usePFM.asReadonly();

  /** The latest search: only its answer counts. */
  #request?: OperationsRequest;

  constructor() {
    inject(CustomerSession).ended$.subscribe(() => {
      this.#publish(undefined);
      this.#usePFM.set(false);
    });
  }

  getOperations(request: OperationsRequest): void {
    this.#publish({ ...request });
    void this.#search(this.#request!);
  }

  async getPfmEnabled(): Promise<boolean> {
    return (await this.getPFMSettings()).enabled;
  }

  async getSourceRef(): Promise<string | null> {
    return (await this.getPFMSettings()).pfmDatasourceExtRef;
  }

  getPFMSettings(force = false): Promise<PfmSettings> {
    if (force) this.resetPfmSettings();
    return this.#settings.get('', () => this.#readSettings());
  }

  resetPfmSettings(): void {
    this.#settings.drop();
  }

  async #search(request: OperationsRequest): Promise<void> {
    const outdated = (): boolean => request !== this.#request;
    try {
      const settings = await this.getPFMSettings();
      if (outdated()) return;
      this.#usePFM.set(settings.enabled);
      const answer = settings.enabled ? this.#statistics(request) : this.#lastDocuments(request);
      const operations = await this.#prepare.prepareOperations({ settings, operations: await answer });
      if (!outdated()) this.#operations.set(operations);
    } catch (error) {
      if (outdated()) return;
      console.debug('The operations did not come', error);
      this.#failed.set(true);
      this.#operations.set([]);
    }
  }

  #publish(request: OperationsRequest | undefined): void {
    this.#request = request;
    this.#operations.set(undefined);
    this.#failed.set(false);
  }

  /** For this switch only the number 1 means on. */
  async #readSettings(): Promise<PfmSettings> {
    const { 'PFM/ENABLED': value } = await this.#switches.getSettingValue('SERVICES/PFM', 'PFM/ENABLED', true);
    if (value !== 1) return { enabled: false, pfmDatasourceExtRef: null };
    const responseType = 'text';
    const pfmDatasourceExtRef = await this.#api.get<string>('rest/personal/pfm/datasource_extref', { responseType });
    return { enabled: true, pfmDatasourceExtRef };
  }

  #statistics(request: OperationsRequest): Promise<StatisticsAnswer | null> {
    return this.#api.post('rest/personal/pfm/stat', request);
  }

  #lastDocuments({ beginDate, endDate, products }: OperationsRequest): Promise<LastDocumentsAnswer | null> {
    const [dateFrom, dateTo] = [beginDate, endDate].map((date) => date.slice(0, 10).replaceAll('-', ''));
    const params = query({ number_of_entries: 1000, list_of_statuses: lastDocumentStatuses });
    return this.#api.post(`rest/personal/last_documents/doc_types?${params}`, {
      dateFrom,
      dateTo,
      accId: products?.[0],
      // Charges that wait to be paid are no operations.
      docTypes: [{ docModule: 'tarnis', docType: 'gis_invoice', ignore: true }],
    });
  }
}
