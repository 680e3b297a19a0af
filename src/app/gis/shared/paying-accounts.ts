import { computed, inject, signal } from '@angular/core';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import type { GisInitData } from '../gis.types';

/** What charges can be paid from, and the account that the customer has chosen. One for each payment screen. */
export class PayingAccounts {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #ask: () => Promise<GisInitData>;
  readonly #button?: string;
  readonly #data = signal<GisInitData | undefined>(undefined);
  readonly #failed = signal(false);

  /** `button`: that of the screen's own alert for failures. */
  constructor(ask: () => Promise<GisInitData>, button?: string) {
    this.#ask = ask;
    this.#button = button;
  }

  readonly products = computed(() => this.#data()?.products ?? []);
  readonly docSettings = computed(() => this.#data()?.docSettings ?? []);
  /** The bank did not answer: there may well be accounts. */
  readonly failed = this.#failed.asReadonly();
  readonly chosenId = signal<string | undefined>(undefined);

  async load(): Promise<void> {
    this.#failed.set(false);
    try {
      const data = await this.#here(this.#loader.during(this.#ask()));
      if (data.failed) throw data.error;
      this.#data.set(data);
    } catch (error) {
      this.#failed.set(true);
      return this.#alerts.showFailure(error, this.#button);
    }
    if (this.products().length) return;
    const nothing = 'Нет счетов/карт подходящих для списания, обратитесь в Банк.';
    await this.#alerts.showInfoAlert(nothing, okCyrillicSmall);
  }
}
