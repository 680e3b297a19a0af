import { inject, Injectable } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { query } from '@app/core/utils/query';

/** What is printed on a card, for those that exist only as a number. */
export interface CardSecrets {
  cardNumber?: string;
  /** Year and month: "2712". */
  expiryDate?: string;
  cvv?: string;
}

@Injectable({ providedIn: 'root' })
export class NewCardService {
  readonly #api = inject(ApiService);

  virtualCardCvv(cardId: string): Promise<CardSecrets> {
    return this.#api.get(`rest/personal/virtual_cards/card/cvv?${query({ card_owner_id: cardId })}`);
  }
}
