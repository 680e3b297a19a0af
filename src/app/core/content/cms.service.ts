import { Injectable } from '@angular/core';

/** What the bank's editors write for the app, by collection. */
export interface CmsCollections {
  appLinks: { fieldName?: string; url?: string };
  footerLinks: Record<string, unknown>;
  References: { name?: string; index?: number | string };
  TermsForCreditingFunds: { code?: string; description?: string };
}

@Injectable({ providedIn: 'root' })
export class CmsService {
  getCMSHost(_useBuildAddress = false): Promise<string> {
    return Promise.reject(new Error('not built yet'));
  }

  /** An empty list when the content service fails. */
  getCollection<N extends keyof CmsCollections>(_name: N, _useBuildAddress = false): Promise<CmsCollections[N][]> {
    return Promise.reject(new Error('not built yet'));
  }

  getCollectionFromCache<N extends keyof CmsCollections>(_name: N, _force = false): Promise<CmsCollections[N][]> {
    return Promise.reject(new Error('not built yet'));
  }

  resetCollectionCache(): void {}
}
