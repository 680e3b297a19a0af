import { computed, inject, Injectable, signal } from '@angular/core';
import { Subject } from 'rxjs';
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
  'gis_notify',
] as const;

/** So many documents the bank is asked for at most. */
const mostDocuments = 1000;

/** The operations of one period: from the spending statistics, or from the last documents where those are off. */
@Injectable({ providedIn: 'root' })
export class OperationsStore {
  readonly #api = inject(ApiService);
  readonly #prepare = inject(PrepareOperationsService);
  readonly #switches = inject(ServerSettingsService);
  readonly #enabled = new CustomerCache<boolean>();
  readonly #sourceRef = new CustomerCache<string | null>();

  readonly #operations = signal<readonly Operation[] | undefined>(undefined);
  readonly #failed = signal(false);
  readonly #usePFM = signal(false);

  /** Nothing before the first search and while one is under way. */
  readonly operations = this.#operations.asReadonly();
  /** The list is empty because the request failed. */
  readonly failed = this.#failed.asReadonly();
  /** The list was asked for anew, and that has failed: it stays as it was. */
  readonly notRefreshed$ = new Subject<void>();
  /** Whether the history comes with spending statistics, as far as the bank has told it. */
  readonly usePFM = this.#usePFM.asReadonly();
  /** There may be older ones in the period, which the bank hasn't told. */
  readonly isCut = computed(() => !this.#usePFM() && (this.#operations()?.length ?? 0) >= mostDocuments);

  /** The latest search: only its answer counts. */
  #request?: OperationsRequest;
  /** What the same search has found before: the list again, if it fails this time. */
  #before?: readonly Operation[];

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

  /**
   * The same once more. What is shown stays if that fails, and where it is `inPlace` also until the answer comes, unless
   * another screen has searched since.
   */
  refresh(request: OperationsRequest, inPlace: boolean): void {
    const isShown = !this.#failed() && JSON.stringify(request) === JSON.stringify(this.#request);
    // He may come back while the search is still under way.
    const before = isShown ? (this.#operations() ?? this.#before) : undefined;
    this.#publish({ ...request }, inPlace ? before : undefined);
    this.#before = before;
    void this.#search(this.#request!);
  }

  /** Asked for at the sign-in already, so that the history needn't wait for it, nor change when it comes. */
  async getPfmEnabled(): Promise<boolean> {
    const enabled = await this.#enabled.get('', () => this.#readSwitch());
    this.#usePFM.set(enabled);
    return enabled;
  }

  getSourceRef(): Promise<string | null> {
    return this.#sourceRef.get('', async () => ((await this.getPfmEnabled()) ? this.#readSourceRef() : null));
  }

  /** @spare */
  async getPFMSettings(force = false): Promise<PfmSettings> {
    if (force) this.resetPfmSettings();
    return { enabled: await this.getPfmEnabled(), pfmDatasourceExtRef: await this.getSourceRef() };
  }

  resetPfmSettings(): void {
    this.#enabled.drop();
    this.#sourceRef.drop();
  }

  async #search(request: OperationsRequest): Promise<void> {
    const overtaken = (): boolean => request !== this.#request;
    try {
      const enabled = await this.getPfmEnabled();
      if (overtaken()) return;
      const answer = enabled ? this.#statistics(request) : this.#lastDocuments(request);
      const operations = await this.#prepare.prepareOperations({ settings: { enabled }, operations: await answer });
      if (!overtaken()) this.#operations.set(operations);
    } catch (error) {
      if (overtaken()) return;
      console.debug('The operations did not come', error);
      this.#operations.set(this.#before ?? []);
      if (this.#before) this.notRefreshed$.next();
      else this.#failed.set(true);
    }
  }

  #publish(request: OperationsRequest | undefined, operations?: readonly Operation[]): void {
    this.#request = request;
    this.#before = undefined;
    this.#operations.set(operations);
    this.#failed.set(false);
  }

  /** For this switch only the number 1 means on. */
  async #readSwitch(): Promise<boolean> {
    const { 'PFM/ENABLED': value } = await this.#switches.getSettingValue('SERVICES/PFM', 'PFM/ENABLED', true);
    return value === 1;
  }

  #readSourceRef(): Promise<string> {
    return this.#api.get('rest/personal/pfm/datasource_extref', { responseType: 'text' });
  }

  #statistics(request: OperationsRequest): Promise<StatisticsAnswer | null> {
    return this.#api.post('rest/personal/pfm/stat', request);
  }

  #lastDocuments({ beginDate, endDate, products }: OperationsRequest): Promise<LastDocumentsAnswer | null> {
    const [dateFrom, dateTo] = [beginDate, endDate].map((date) => date.slice(0, 10).replaceAll('-', ''));
    const params = query({ number_of_entries: mostDocuments, list_of_statuses: lastDocumentStatuses });
    return this.#api.post(`rest/personal/last_documents/doc_types?${params}`, {
      dateFrom,
      dateTo,
      accId: products?.[0],
      // Charges that wait to be paid are no operations.
      docTypes: [{ docModule: 'tarnis', docType: 'gis_invoice', ignore: true }],
    });
  }
}
