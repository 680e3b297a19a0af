/** What all three catalogues tell for the banners. */
export interface CatalogueItem {
  /** Credits may be named by letters. */
  readonly id: number | string;
  readonly caption?: string;
  /** Truthy when the item has a banner. */
  readonly favourites?: unknown;
  /** Relative to the API address. */
  readonly imageUrl?: string;
  readonly image?: string;
  readonly productInfos?: ProductNote[] | ProductNote | null;
}

export interface ProductNote {
  readonly caption?: string;
  readonly description?: string;
  readonly imageUrl?: string;
  readonly order?: string | number;
}

export interface NewProductBanner {
  readonly id: CatalogueItem['id'];
  readonly caption?: string;
  readonly description?: string;
  /** A CSS value for `background-image`. */
  readonly bgImage: string;
  readonly type: 'card' | 'deposit' | 'credit';
}
