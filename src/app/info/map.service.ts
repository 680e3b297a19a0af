import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { SharedAnswer } from '@app/core/utils/shared-answer';
import { folded } from '@app/core/utils/text';
import { getArray, getRecords, isFilled } from '@app/core/utils/values';
import { distanceBetween, positionOf } from './distance';
import type { MapFilter, MapItem, MapUserPosition } from './map.types';

/** The bank's offices and cash machines. Their hours may change: each sign-in asks for them anew. */
@Injectable({ providedIn: 'root' })
export class MapService {
  readonly #api = inject(ApiService);
  readonly #items = new SharedAnswer(async () => {
    const items = await this.requestList();
    // An empty dictionary comes as `{}`.
    if (items && typeof items === 'object' && !isFilled(items)) return [];
    // A single place comes without its list. Any other record is a refusal.
    if (!Array.isArray(items) && !items?.typeCaption) throw new Error('The answer is no list');
    return getRecords(items).map((item) => getItemSearchString({ ...item, services: getArray(item.services) }));
  });

  constructor() {
    inject(CustomerSession).resumed$.subscribe(() => this.clearMapCache());
  }

  getAllItems(): Promise<MapItem[]> {
    return this.#items.get();
  }

  requestList(): Promise<MapItem[] | MapItem | null> {
    return this.#api.publicGet('public/json?service=atms');
  }

  /** Offices first, then the machines by their kind. */
  async getTabsName(): Promise<string[]> {
    const items = await this.getAllItems();
    items.sort((one, other) => Number(one.typecode) - Number(other.typecode));
    return distinct(items.map(({ typeCaption }) => typeCaption));
  }

  async getRegions(): Promise<string[]> {
    return distinct((await this.getAllItems()).map(({ addinfo }) => addinfo)).sort();
  }

  async getServices(): Promise<string[]> {
    return distinct((await this.getAllItems()).flatMap(({ services }) => services ?? [])).sort();
  }

  /** Nearest first, as far as distances are known. */
  async searchItems(
    query: string,
    { region, services }: MapFilter,
    tab: string,
    user?: MapUserPosition,
  ): Promise<MapItem[]> {
    const wanted = folded(query);
    const items = await this.getAllItems();
    if (user) {
      for (const item of items) {
        const place = positionOf(item);
        item.distance = place && distanceBetween(user.position, place);
      }
    }
    const found = items.filter(
      (item) =>
        item.searchString?.includes(wanted) &&
        (!region || item.addinfo === region) &&
        services.every((service) => item.services?.includes(service)) &&
        item.typeCaption === tab,
    );
    return found.sort((one, other) => (one.distance ?? Infinity) - (other.distance ?? Infinity) || 0);
  }

  clearMapCache(): void {
    this.#items.drop();
  }
}

const distinct = (texts: readonly (string | undefined)[]): string[] =>
  [...new Set(texts)].filter((text): text is string => !!text);

const getItemSearchString = (item: MapItem): MapItem => ({
  ...item,
  searchString: folded(Object.values(item).filter(Boolean).map(String).join(' ')),
});
