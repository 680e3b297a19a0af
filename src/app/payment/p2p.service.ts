import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { query } from '@app/core/utils/query';
import type { P2pCard } from './p2p.types';

/** Transfers from any card to any card, which an outside provider carries out behind the bank. */
@Injectable({ providedIn: 'root' })
export class P2pService {
  readonly #api = inject(ApiService);

  /** Whether the provider answered last time. */
  serviceAvailable = false;

  /** The provider forgets a card. */
  async removeToken({ pay, token }: P2pCard): Promise<void> {
    const kind = pay === 'false' ? 'credit' : 'debit';
    await this.#api.delete(`rest/personal/best2pay/token/${kind}?${query({ token })}`);
  }
}
