import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { getArray, getRecords, readMembers } from '@app/core/utils/values';
import type { OrderedDocument } from '@app/documents/shared/document-flow.types';

/** An account that the bank opens. */
export interface AccountType {
  readonly id: number;
  readonly caption: string;
  readonly currCode: string;
  /** Letters: "USD". */
  readonly currIsoCode?: string;
  readonly percentValue: string | number;
  /** Markup. */
  readonly description?: string;
}

interface NewAccountData {
  readonly accountTypes: AccountType[];
  readonly docSettings: DocSetting[];
}

export interface NewAccountRequest {
  /** The type of account. */
  readonly progContrId?: number | null;
  readonly agreeRules?: boolean | null;
}

const path = 'rest/personal/request/process/request_open_acc';

/** Opening accounts. */
@Injectable({ providedIn: 'root' })
export class NewAccountService {
  readonly #api = inject(ApiService);

  /** What can be opened, and what the request needs. */
  async getNewAccountData(): Promise<NewAccountData> {
    const [accountTypes, setup] = await Promise.all([
      this.#api.get<AccountType[] | AccountType | null>('public/json?service=prog_acc'),
      this.#api.post<{ docSettings?: DocSetting[] | DocSetting } | null>(path, {}),
    ]);
    return {
      accountTypes: getRecords(accountTypes).map((type) => readMembers(type, { id: Number })),
      docSettings: getArray(setup?.docSettings),
    };
  }

  createNewAccount(request: NewAccountRequest): Promise<OrderedDocument> {
    return this.#api.post(path, request);
  }
}
