import { DestroyRef, ElementRef, inject } from '@angular/core';
import { comesIntoView } from '@app/core/navigation/covered';
import { mustBeSeen } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { getStatusHighlight } from '@app/core/utils/document-status';
import { getArray } from '@app/core/utils/values';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { documentNotFound, DocumentService } from '../document.service';
import type { DocumentRecord } from '../documents.types';
import { poll, readsIn } from '../poll';
import type { DocumentOutcome, FollowedDocuments, FollowOptions, OrderedDocument } from './document-flow.types';
import { UnansweredOrders } from './unanswered-orders';

/** The document waits for its confirmation, and nothing has been paid. */
export const unconfirmedStates: readonly string[] = ['new', 'draft', 'wait_confirm'];

/** The bank has refused the document, and nothing came of it. */
export const refusedStates: readonly string[] = ['decline', 'cancel', 'delete', 'antifraud_decline'];

/** Whether the bank has heard that the documents are confirmed. */
export const areConfirmed = (documents: readonly DocumentRecord[]): boolean =>
  documents.length > 0 &&
  documents.every(({ status }) => !!status && !unconfirmedStates.includes(status.toLowerCase()));

/** What a document's state means to its customer. */
export function outcomeOfState(status = '', docType?: string): DocumentOutcome {
  const state = status.toLowerCase();
  if (refusedStates.includes(state)) return 'refused';
  return getStatusHighlight(state, docType) === 'success' ? 'success' : 'waiting';
}

/**
 * For a screen that waits for what becomes of a confirmed order, under the loader or `inSight`. Called where a component
 * is created: `readonly #follow = followDocuments();` and then `await this.#follow(document, { seconds: 20 })`. It never
 * fails: what can't be read is still on its way. Nothing goes on when the screen is gone.
 */
export function followDocuments(): <T extends DocumentRecord = DocumentRecord>(
  document: OrderedDocument,
  options: FollowOptions,
) => Promise<FollowedDocuments<T>> {
  const service = inject(DocumentService);
  const loader = inject(LoaderControlService);
  const navigation = inject(NavigationService);
  const unanswered = inject(UnansweredOrders);
  const here = untilLeft();
  const left = new AbortController();
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  let wasInView = false;
  // The component stands on its page only once it is created.
  queueMicrotask(() => void comesIntoView(navigation, host).then((isInView) => (wasInView = isInView)));
  let followed = 0;
  mustBeSeen(() => followed > 0);
  inject(DestroyRef).onDestroy(() => left.abort());

  return async <T extends DocumentRecord>(
    { id, ids = [id], docType, docModule = 'tarnisfl' }: OrderedDocument,
    {
      seconds,
      visual,
      inSight,
      confirmedOutside,
      done = ['end'],
      refused = refusedStates,
      outcomeOf,
      orNone,
    }: FollowOptions,
  ) => {
    const judge = outcomeOf ?? ((found) => outcomeByState(found, done, refused));
    const isFinal = (found: T[]): boolean => judge(found) !== 'waiting' || (!!orNone && !found.length);
    const read = (): Promise<T[]> =>
      service.getDoc<T | T[]>(docModule, docType, ids, visual).then(getArray<T>, (error: unknown) => {
        if (error === documentNotFound && orNone) return [];
        throw error;
      });
    followed += 1;
    let failure: unknown;
    const following = poll(read, isFinal, { times: readsIn(seconds), stop: left.signal }).catch((error): T[] => {
      failure = error;
      return [];
    });
    void following.then(async (found) => {
      followed -= 1;
      if (!left.signal.aborted || (confirmedOutside && !areConfirmed(found))) return;
      // A customer who leaves the page himself doesn't want to know. If the lock closed it, or he left before it had come,
      // the order stays listed.
      if (wasInView && (await comesIntoView(navigation))) void unanswered.strikeOut(id);
    });
    const documents = await here(inSight ? following : loader.during(following));
    return { outcome: judge(documents), document: documents.at(0), documents, failure };
  };
}

/** Several documents are a success as soon as all are final and one of them is done. */
function outcomeByState(
  documents: readonly DocumentRecord[],
  done: readonly string[],
  refused: readonly string[],
): DocumentOutcome {
  const states = documents.map(({ status }) => status?.toLowerCase() ?? '');
  if (!states.length || !states.every((state) => done.includes(state) || refused.includes(state))) return 'waiting';
  return states.some((state) => done.includes(state)) ? 'success' : 'refused';
}
