import { Injectable, inject, signal } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { readDecimal } from '@app/core/utils/money';
import { query } from '@app/core/utils/query';
import { removeSpaces } from '@app/core/utils/text';
import { getArray, getRecords } from '@app/core/utils/values';
import { DocumentSettingsService } from './document-settings.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { AccLimitsCheck, DocSettingsMap, DocumentType } from './documents.types';

export interface AccountPayment {
  accId?: string;
  docType: string;
  amount?: string | number;
}

interface LimitPeriod {
  limitPeriodId: string;
  maxValue?: string;
  currencySymbol?: string;
  [field: string]: unknown;
}

interface LimitMaximum {
  currency: string;
  periodId: string;
  maxLimit: string;
}

const limits = 'rest/personal/request/process';

/** What a customer may spend from an account within a time. */
@Injectable({ providedIn: 'root' })
export class AccountLimitsService {
  readonly #api = inject(ApiService);
  readonly #settings = inject(ServerSettingsService);
  readonly #documentSettings = inject(DocumentSettingsService);
  readonly #checking = signal(false);

  /** The payments that count. */
  readonly DOC_TYPES: readonly DocumentType[] = [
    'doc_pay_transfer_rur',
    'doc_pay_selfbank',
    'best2pay_transfer',
    'doc_sbp_transferbyphone',
    'doc_sbp_transferbyqrcode',
    'doc_service',
    'doc_invoice',
    'doc_invoice_sbp',
    'doc_invoice_qr_sbp',
    'doc_pay_selfconv',
    'doc_pay_selffree',
  ];

  readonly isLoading = this.#checking.asReadonly();

  loading(on: boolean): void {
    this.#checking.set(on);
  }

  limitsIsEnabled(): Promise<boolean> {
    return this.#settings.isEnabledSetting('SERVICES/FL', 'REQUEST/UPDATE_ACC_LIMITS');
  }

  /** Nothing when this payment has no limit. */
  async checkAccLimits({ accId, docType, amount }: AccountPayment): Promise<AccLimitsCheck | undefined> {
    const sum = removeSpaces(String(amount ?? ''));
    if (!this.DOC_TYPES.includes(docType as DocumentType) || !accId || !sum) {
      this.loading(false);
      return undefined;
    }
    this.loading(true);
    try {
      const body = { accId, docType, amount: sum };
      const answer = await this.#api.post<Omit<AccLimitsCheck, 'accLimitsError'>>(`${limits}/check_limits_acc`, body);
      return { ...answer, accLimitsError: readDecimal(sum) > readDecimal(answer?.currentLimit) };
    } finally {
      this.loading(false);
    }
  }

  /** Why a payment, its commission included, exceeds its account's limit. Empty when it doesn't, or the check fails. */
  async limitError(payment: AccountPayment): Promise<string> {
    try {
      const check = (await this.limitsIsEnabled()) ? await this.checkAccLimits(payment) : undefined;
      if (!check?.accLimitsError) return '';
      const { limitErrText } = check;
      return limitErrText && limitErrText !== 'limit has been exceeded' ? limitErrText : 'Лимит превышен';
    } catch {
      return '';
    }
  }

  /** @spare */
  async getAccountLimits(accId: string): Promise<unknown[]> {
    return getArray(await this.#api.get(`${limits}/receive_limits_acc?${query({ accId })}`));
  }

  /** @spare */
  async getNewLimitSettings(): Promise<DocSettingsMap> {
    const path = `${limits}/update_limits_acc/info/setup`;
    const answer = await this.#api.get<{ docSettings?: DocSetting | DocSetting[] } | null>(path);
    return this.#documentSettings.parseDocSettings(answer?.docSettings);
  }

  /** @spare */
  getAccLimitPeriods(): Promise<LimitPeriod[]> {
    return this.#dictionary('acc_limit_period');
  }

  /** @spare */
  getAccLimitTypes(): Promise<unknown[]> {
    return this.#dictionary('acc_limit_type');
  }

  /** @spare */
  getAccLimitMaxValues(): Promise<LimitMaximum[]> {
    return this.#dictionary('acc_limit_max_value');
  }

  /** @spare */
  updateAccLimit(body: object): Promise<unknown> {
    return this.#api.post(`${limits}/update_limits_acc`, body);
  }

  /**
   * Writes into each period the most that the bank allows for it in that currency.
   * @spare
   */
  addMaxValuesToPeriods(
    periods: LimitPeriod[],
    maximums: readonly LimitMaximum[],
    currency: string | number,
  ): LimitPeriod[] {
    for (const period of periods) {
      const maximum = maximums.find(
        (one) => Number(one.currency) === Number(currency) && one.periodId === period.limitPeriodId,
      );
      period.maxValue = maximum?.maxLimit;
      period.currencySymbol = maximum?.currency;
    }
    return periods;
  }

  async #dictionary<T>(service: string): Promise<T[]> {
    return getRecords<T>(await this.#api.publicGet<T | T[]>(`public/json?${query({ service })}`));
  }
}
