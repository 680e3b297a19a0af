import { Injectable, inject } from '@angular/core';
import { parseAmount, readDecimal } from '@app/core/utils/money';
import { getArray, getDocSetting, isLogical, isTruthy } from '@app/core/utils/values';
import { ProductsService } from '@app/accounts/products.service';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { DocSettingsMap, DocumentInitAnswer, PaymentInitData } from './documents.types';

/** What the create endpoints say about their documents, as the payment screens work with it. */
@Injectable({ providedIn: 'root' })
export class DocumentSettingsService {
  readonly #products = inject(ProductsService);

  parseDocSettings(settings: DocSetting | readonly DocSetting[] | null | undefined): DocSettingsMap {
    return Object.fromEntries(
      getArray<DocSetting>(settings).map(({ name, value }) => [name, isLogical(value) ? isTruthy(value) : value]),
    );
  }

  preparePaymentInitData({ docSettings, accIdProducts }: DocumentInitAnswer): PaymentInitData {
    const allSettings = this.parseDocSettings(docSettings);
    const text = (name: string): string | undefined => {
      const value = allSettings[name];
      return typeof value === 'string' ? value : undefined;
    };
    return {
      allSettings,
      agreeSettings: {
        enabled: allSettings['AGREE_RULES/ENABLED'] === true,
        text: text('AGREE_RULES/TEXT'),
        url: text('AGREE_RULES/URL'),
      },
      accIdProducts: this.#products.generateShortProductCards(this.#products.prepareProducts(accIdProducts)),
    };
  }
}

/**
 * Reads a size, a sum or a limit from the settings, where "1" and "0" have become booleans. Undefined if unreadable.
 */
export function settingNumber(settings: DocSettingsMap, name: string): number | undefined {
  const value = settings[name];
  const number = typeof value === 'boolean' ? Number(value) : readDecimal(value);
  return Number.isNaN(number) ? undefined : number;
}

/** What a form's settings allow for a sum. A limit of 0 is none. */
export const sumLimit = (settings: readonly DocSetting[], name: string): number | undefined =>
  parseAmount(getDocSetting(settings, name)) || undefined;
