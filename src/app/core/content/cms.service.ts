import { Injectable, inject } from '@angular/core';
import { environment } from '@env';
import { CustomerCache } from '../customer/customer-cache';
import { ServerSettingsService } from '../settings/server-settings.service';

/** What the bank's editors write for the app, by collection. */
export interface CmsCollections {
  appLinks: { fieldName?: string; url?: string };
  footerLinks: Record<string, unknown>;
  References: { name?: string; index?: number | string };
  TermsForCreditingFunds: { code?: string; description?: string };
}

type Collection = readonly Record<string, unknown>[];

/** Reads the bank's content service, which asks for no authorization. */
@Injectable({ providedIn: 'root' })
export class CmsService {
  readonly #settings = inject(ServerSettingsService);
  readonly #collections = new CustomerCache<Collection>();

  async getCMSHost(useBuildAddress = false): Promise<string> {
    if (useBuildAddress) return environment.CMS_URL;
    const key = 'CMS/CMS_URL_COCKPIT';
    const { [key]: address } = await this.#settings.getSettingValue('SERVICES/EXTERNAL', key);
    return String(address || environment.CMS_URL);
  }

  /** An empty list when the content service fails. */
  async getCollection<N extends keyof CmsCollections>(
    name: N,
    useBuildAddress = false,
  ): Promise<readonly CmsCollections[N][]> {
    const host = await this.getCMSHost(useBuildAddress);
    return (await read(`${host}/api/collections/get/${name}`)) as readonly CmsCollections[N][];
  }

  async getCollectionFromCache<N extends keyof CmsCollections>(
    name: N,
    force = false,
  ): Promise<readonly CmsCollections[N][]> {
    const collection = await this.#collections.get(name, () => this.getCollection(name), force);
    return collection as readonly CmsCollections[N][];
  }

  resetCollectionCache(): void {
    this.#collections.drop();
  }
}

async function read(address: string): Promise<Collection> {
  try {
    const answer = await fetch(address);
    if (!answer.ok) return [];
    const { fields, entries } = (await answer.json()) as { fields: object; entries: Collection };
    // The entries also carry the content service's own bookkeeping.
    const names = Object.keys(fields);
    return entries.map((entry) => Object.fromEntries(names.map((name) => [name, entry[name]])));
  } catch {
    return [];
  }
}
