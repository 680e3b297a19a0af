import { computed, inject, signal } from '@angular/core';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { ProductsService } from '@app/accounts/products.service';
import type { GisInitData } from '../gis.types';

/** What charges can be paid from, and the account that the customer has chosen. One for each payment screen. */
export class PayingAccounts {
  readonly #alerts = inject(AlertsService);
  readonly #loading: ScreenLoading<GisInitData>;

  /** `button`: that of the screen's own alert for failures. */
  constructor(ask: () => Promise<GisInitData>, button?: string) {
    const asked = async (): Promise<GisInitData> => {
      const data = await ask();
      if (data.failed) throw data.error;
      return data;
    };
    this.#loading = new ScreenLoading(asked, { atOnce: false, button });
  }

  readonly products = computed(() => this.#loading.data()?.products ?? []);
  readonly docSettings = computed(() => this.#loading.data()?.docSettings ?? []);
  readonly loading = computed(() => this.#loading.state() === 'loading');
  /** They are shown, or still loading: nothing moves when they come. */
  readonly mayCome = computed(() => this.#loading.mayShow(!!this.products().length));
  /** The request failed: an empty list doesn't mean that there are no accounts. */
  readonly failed = computed(() => this.#loading.failed());
  /** The product from whose screen the customer has come. */
  readonly initialId = inject(ProductsService).getSelectedProductId();
  readonly chosenId = signal<string | undefined>(undefined);

  async load(): Promise<void> {
    await this.#loading.load();
    if (this.failed() || this.products().length) return;
    const nothing = 'Нет счетов/карт подходящих для списания, обратитесь в Банк.';
    await this.#alerts.showInfoAlert(nothing, okCyrillicSmall);
  }
}
