import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { isRussianCode } from '@app/core/utils/phones';
import type { SbpCountryCode } from './sbp.types';

/** What screens outside of the Faster Payments System need to know of it. */
@Injectable({ providedIn: 'root' })
export class SbpHelper {
  /** The countries to which a transfer by phone can go, as last loaded. */
  readonly sbpCountryCodes$ = new BehaviorSubject<readonly SbpCountryCode[]>([]);

  hasRussiaCountry(): boolean {
    return this.sbpCountryCodes$.value.some(({ codeE164 }) => isRussianCode(codeE164));
  }

  /** The calling code for eleven digits that begin with 7 or 8. */
  getRussianPhoneCountryCode(digits: string): string {
    const [first = ''] = digits;
    const codes = this.sbpCountryCodes$.value.map(({ codeE164 }) => codeE164);
    if (!this.hasRussiaCountry() || codes.includes(first)) return first;
    return codes.find((code) => /[78]/.test(code)) ?? first;
  }
}
