/*
 * Searches two bank directories through one public request and shares the bank that was chosen.
 * The searches differ in the service they name and in the parameter that carries the trimmed text;
 * `#search` builds the address and reads the records out of the answer.
 */
import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { PrefixedApiService } from '@app/core/api/prefixed-api.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import type { BankRecord } from '@app/core/customer/user-data.types';
import { query } from '@app/core/utils/query';
import { getRecords } from '@app/core/utils/values';

/** A foreign bank in the directory "banks_int". */
export interface ForeignBank {
  readonly swift: string;
  readonly name?: string;
  readonly place?: string;
  readonly address?: string;
  readonly zipCode?: string;
}

/** The bank directory for the form engine's fields. */
@Injectable({ providedIn: 'root' })
export class BankSearchService {
  readonly #api = inject(PrefixedApiService);

  /** The bank chosen in a field for BICs. */
  readonly selectedBik$ = new BehaviorSubject<BankRecord | undefined>(undefined);

  constructor() {
    // The service lives as long as the app, so a choice would otherwise pass on to the next
    // customer.
    inject(CustomerSession).ended$.subscribe(() => this.selectedBik$.next(undefined));
  }

  getBankBiks(text: string): Promise<BankRecord[]> {
    return this.#search({ service: 'banks_ru', context: text.trim() });
  }

  getSwiftCodes(text: string): Promise<ForeignBank[]> {
    return this.#search({ service: 'banks_int', swift: text.trim() });
  }

  async #search<T>(params: Record<string, string>): Promise<T[]> {
    // `T` is only a promise to the compiler; the records aren't checked against it. A failed
    // request rejects the caller's promise.
    return getRecords(await this.#api.publicGet<T[]>(`public/json?${query(params)}`));
  }
}
