import { isAnswer } from '../utils/errors';
import { query } from '../utils/query';
import { getRecords } from '../utils/values';
import type { ApiService } from './api.service';

/**
 * The records of one of the bank's public dictionaries. A refusal comes there as an ordinary answer: it fails here, so
 * that nobody takes it for a record, or for an empty list.
 */
export async function publicRecords<T extends object>(
  api: Pick<ApiService, 'publicGet'>,
  service: string,
  filter?: Parameters<typeof query>[0],
): Promise<T[]> {
  const answer = await api.publicGet<T[] | T | null>(`public/json?${query({ service, ...filter })}`);
  if (isAnswer(answer)) throw answer;
  return getRecords(answer);
}
