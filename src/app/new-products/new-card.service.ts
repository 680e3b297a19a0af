import { inject, Injectable } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { query } from '@app/core/utils/query';
import type { NewCardProduct } from './cards/card.types';

/** What is printed on a card, for those that exist only as a number. */
export interface CardSecrets {
  cardNumber?: string;
  /** Year and month: "2712". */
  expiryDate?: string;
  cvv?: string;
}

/** Ordering cards. */
@Injectable({ providedIn: 'root' })
export class NewCardService {
  readonly #api = inject(ApiService);

  readonly #catalogue = new CustomerCache<NewCardProduct[]>();

  /** What can be ordered, in the bank's order. */
  getCards(): Promise<NewCardProduct[]> {
    return this.#catalogue.get('', async () => {
      const answer = await this.#api.publicGet<NewCardProduct[] | null>('public/json?service=progcard');
      return Array.isArray(answer) ? answer : [];
    });
  }

  async getCardById(id: number): Promise<NewCardProduct | undefined> {
    return (await this.getCards()).find((card) => card.id === id);
  }

  virtualCardCvv(cardId: string): Promise<CardSecrets> {
    return this.#api.get(`rest/personal/virtual_cards/card/cvv?${query({ card_owner_id: cardId })}`);
  }
}
