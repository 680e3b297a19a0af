import { inject, signal } from '@angular/core';
import { SbpService } from '../sbp.service';
import type { QrDataResponse } from '../sbp.types';

type Shop = Pick<QrDataResponse, 'sbpLegalEntity' | 'sbpQrcId' | 'sbpSubscriptionId'>;

/** The account that a picker shows, and whether a shop is bound to it. Each screen creates its own. */
export class AccountInFront {
  readonly #sbp = inject(SbpService);

  readonly id = signal<string | undefined>(undefined);
  readonly isBound = signal(false);
  /** The check is under way: binding now could bind the account twice. */
  readonly asking = signal(false);

  /**
   * Checks whether the shop is bound to the account; `unknown` is assumed when the check fails. The answer for an
   * account that has been swiped away is dropped.
   */
  async check(id: string, { sbpLegalEntity, sbpQrcId, sbpSubscriptionId }: Shop, unknown = false): Promise<void> {
    this.id.set(id);
    this.asking.set(true);
    const isBound = await this.#sbp
      .sbpSubscriptionIsExist(id, sbpLegalEntity, sbpQrcId, sbpSubscriptionId)
      .catch(() => unknown);
    if (this.id() !== id) return;
    this.isBound.set(isBound);
    this.asking.set(false);
  }
}
