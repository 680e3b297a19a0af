import { inject } from '@angular/core';
import { isSilent } from '@app/core/api/silent-errors';
import { refusedWithoutWords } from '@app/core/utils/document-status';
import { getArray } from '@app/core/utils/values';
import { DocumentService } from '../document.service';
import type { DocumentRecord } from '../documents.types';
import { poll } from '../poll';
import type { OrderedDocument } from './document-flow.types';
import { refusedStates, unconfirmedStates } from './follow-documents';

export const maxFateReads = 4;

/** Beside those with "send" in their name: the states that only a confirmed document reaches. */
const takenStates = ['end', 'gis_notify', 'processing_registration', 'no_response_sbp'];

/**
 * What became of a document. "open": the bank waits for a code, or has not yet looked at the one it got. "unclear": its
 * outcome can't be told, as when the fraud check holds it. "unknown": its state is none that the app knows, and may lie
 * before the code as well as after it.
 */
export interface Fate {
  readonly is: 'taken' | 'refused' | 'open' | 'unclear' | 'unknown';
  readonly reason?: string;
}

/** Asks the bank what became of a screen's orders, until the screen is gone. */
export class OrderFates {
  readonly #documents = inject(DocumentService);
  readonly #left: AbortSignal;

  constructor(left: AbortSignal) {
    this.#left = left;
  }

  async read({ id, ids, docType, docModule = 'tarnisfl' }: OrderedDocument): Promise<Fate> {
    return fateOf(getArray<DocumentRecord>(await this.#documents.getDoc(docModule, docType, ids ?? id)));
  }

  watch(look: () => Promise<Fate>, times: number, isFinal: (fate: Fate) => boolean): Promise<Fate> {
    return poll(look, isFinal, { times, firstDelayMs: 0, stop: this.#left }).catch((error: unknown) => {
      if (isSilent(error)) throw error;
      return { is: 'unclear' };
    });
  }
}

export const isInDoubt = ({ is }: Fate): boolean => is === 'unclear' || is === 'unknown';

/** The fate of several documents under one code: if any is on its way or done, the customer has paid. */
function fateOf(documents: readonly DocumentRecord[]): Fate {
  const fates = documents.map(({ status }) => fateByState(status?.toLowerCase() ?? ''));
  const ranked = ['taken', 'unclear', 'unknown', 'open', 'refused'] as const;
  const is = ranked.find((one) => fates.includes(one)) ?? 'unclear';
  return { is, reason: documents.find(({ declineInfo }) => declineInfo)?.declineInfo ?? refusedWithoutWords };
}

function fateByState(state: string): Fate['is'] {
  if (unconfirmedStates.includes(state)) return 'open';
  // Held by the bank's fraud check.
  if (state === 'antifraud_suspicious') return 'unclear';
  if (refusedStates.includes(state)) return 'refused';
  return state.includes('send') || takenStates.includes(state) ? 'taken' : 'unknown';
}
