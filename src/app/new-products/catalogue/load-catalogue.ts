import type { ApiService } from '@app/core/api/api.service';
import { getRecords } from '@app/core/utils/values';
import type { CatalogueItem } from './banner.types';

/** What a public catalogue offers. What has no id is no offer but the bank's refusal. */
export async function loadCatalogue<T extends CatalogueItem>(
  api: ApiService,
  service: 'progcard' | 'prog_contr_fl',
): Promise<T[]> {
  const answer = await api.publicGet<T[] | T | null>(`public/json?service=${service}`);
  return getRecords(answer).filter(({ id }) => id);
}
