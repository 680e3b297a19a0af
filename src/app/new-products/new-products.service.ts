import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { isAnswer } from '@app/core/utils/errors';
import { getArray } from '@app/core/utils/values';
import type { CatalogueItem, NewProductBanner } from './catalogue/banner.types';
import { NewCardService } from './new-card.service';
import { NewCreditService } from './new-credit.service';
import { NewDepositService } from './new-deposit.service';

/** What the bank advertises out of its catalogues. */
@Injectable({ providedIn: 'root' })
export class NewProductsService {
  readonly #api = inject(ApiService);
  readonly #cards = inject(NewCardService);
  readonly #credits = inject(NewCreditService);
  readonly #deposits = inject(NewDepositService);

  async getBanners(): Promise<NewProductBanner[]> {
    const [cards, deposits, credits] = await Promise.all([
      unlessRefused(this.#cards.getCards()),
      unlessRefused(this.#deposits.getCatalogue()),
      this.#credits.getCredits(),
    ]);
    const banners = (type: NewProductBanner['type'], items: readonly CatalogueItem[]): NewProductBanner[] =>
      items.filter(({ favourites }) => favourites).map((item) => this.#banner(type, item));
    return [...banners('card', cards), ...banners('deposit', deposits), ...banners('credit', credits)];
  }

  #banner(type: NewProductBanner['type'], item: CatalogueItem): NewProductBanner {
    const { id, caption, imageUrl, image, productInfos } = item;
    const description = type === 'deposit' ? undefined : getArray(productInfos)[0]?.description;
    return { id, caption, description, type, bgImage: cssUrl(`${this.#api.API_URL}${imageUrl || image || ''}`) };
  }
}

/** Where the bank refuses the cards or the deposits, the banners of the others stay. */
const unlessRefused = <T>(catalogue: Promise<T[]>): Promise<T[]> =>
  catalogue.catch((error: unknown) => (isAnswer(error) ? [] : Promise.reject(error as Error)));

/** Escapes the address, so that nothing in it can end the CSS value. */
const cssUrl = (address: string): string =>
  `url(${address.replace(/[\s"'()\\]/g, (sign) => `%${sign.charCodeAt(0).toString(16).padStart(2, '0')}`)})`;
