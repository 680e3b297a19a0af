import { inject, signal } from '@angular/core';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import type {
  DocumentOrder,
  FollowedDocuments,
  FollowOptions,
  OrderedDocument,
} from '@app/documents/shared/document-flow.types';
import { followDocuments } from '@app/documents/shared/follow-documents';
import { requestKey } from '@app/documents/shared/request-key';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { SbpService } from '../sbp.service';
import type { SbpCreatedDocument, SbpDocument } from '../sbp.types';

export const answerSec = 10;

/**
 * For what needs the other side's consent: an account is bound to a shop or to SBPay, that is changed or ended, the
 * customer joins fast payments or leaves them. Orders it and waits for the answer. Called where a component is created:
 * `readonly #binding = followedOrders();` and then `await this.#binding.run({ request, create })`.
 *
 * Nothing comes when the order was not given: the customer has been told, or has changed his mind. An answer without a
 * `document` means that no state could be read: he has been told that too, and the screen must claim no outcome.
 */
export function followedOrders<T extends OrderedDocument = SbpCreatedDocument>({
  done,
  inSight,
}: Pick<FollowOptions, 'done' | 'inSight'> = {}) {
  const alerts = inject(AlertsService);
  const sbp = inject(SbpService);
  const flow = new DocumentFlow();
  const follow = followDocuments();
  /** Confirmed, with a state that could not be read: the same request again only asks for that. */
  let unread: { key: string; ordered: T } | undefined;
  const sent = signal(false);
  const mayBeDone = (): boolean => !!unread || flow.mayBeDone();
  return {
    busy: flow.busy,
    /** The other side has the order: a screen with `inSight` shows that in place of its form. */
    sent: sent.asReadonly(),
    /** The outcome of an order is unknown: the screen must not report it as failed. */
    mayBeDone,
    isOrdered: flow.isOrdered,
    /** Turns the shop's offer down, unless the binding is ordered. Nobody waits for the answer. */
    decline(offer: { sbpQrcId?: string; id?: string }): void {
      if (!flow.isOrdered()) sbp.cancelSbpSub(offer).catch(() => undefined);
    },
    async run(order: DocumentOrder<T>): Promise<(FollowedDocuments<SbpDocument> & { ordered: T }) | undefined> {
      const key = requestKey(order.request);
      const ordered = unread?.key === key ? unread.ordered : await flow.run(order);
      if (!ordered) return undefined;
      unread = { key, ordered };
      sent.set(true);
      const followed = await follow<SbpDocument>(ordered, { seconds: answerSec, done, inSight });
      sent.set(!!followed.document);
      if (followed.document) unread = undefined;
      else await alerts.showFailure(followed.failure);
      return { ...followed, ordered };
    },
  };
}
