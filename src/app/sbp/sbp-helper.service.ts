import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { UserDataService } from '@app/core/customer/user-data.service';
import { isRussianCode } from '@app/core/utils/phones';
import { getDocSetting, isTruthy } from '@app/core/utils/values';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { SbpConnectAgreeRules, SbpCountryCode } from './sbp.types';

/** What screens outside of the Faster Payments System need to know of it. */
@Injectable({ providedIn: 'root' })
export class SbpHelper {
  readonly #userData = inject(UserDataService);

  /** The countries to which a transfer by phone can go, as last loaded. */
  readonly sbpCountryCodes$ = new BehaviorSubject<readonly SbpCountryCode[]>([]);

  /** @spare */
  hasRussiaCountry(): boolean {
    return this.sbpCountryCodes$.value.some(({ codeE164 }) => isRussianCode(codeE164));
  }

  /** The calling code for eleven digits that begin with 7 or 8. */
  getRussianPhoneCountryCode(digits: string): string {
    const [first = ''] = digits;
    const listed = this.sbpCountryCodes$.value.map(({ codeE164 }) => codeE164);
    return [first, '7', '8'].find((code) => listed.includes(code)) ?? first;
  }

  async prepareSbpConnectAgreeRulesSettings(settings: readonly DocSetting[]): Promise<SbpConnectAgreeRules> {
    const text = (name: string): string | undefined => getDocSetting(settings, name);
    const agreeText = await this.replacePhone(text('SBP/AGREE_TXT'), '{PHONE}');
    const notAgreeText = await this.replacePhone(text('SBP/NOT_AGREE_TXT'), '{PHONE}');
    return {
      show: isTruthy(text('AGREE_RULES/SHOW_CHECKBOX')),
      agreeText,
      notAgreeText,
      agreeRulesText: text('AGREE_RULES/TEXT'),
      url: text('AGREE_RULES/URL'),
      showUrl: false,
      defaultValue: isTruthy(text('AGREE_RULES/DEFAULT_VALUE')),
    };
  }

  /** Puts the customer's phone in place of the first placeholder, or nothing when the phone is unknown. */
  async replacePhone(text: string | undefined, placeholder: string | undefined): Promise<string> {
    if (!text || !placeholder) return text ?? '';
    const client = this.#userData.userData.clientInfo ?? (await this.#userData.getClientInfo().catch(() => undefined));
    return text.replace(placeholder, () => client?.phone ?? '');
  }
}
