import { DocumentFlow } from '@app/documents/shared/document-flow';
import type { DocumentOrder, FollowedDocuments } from '@app/documents/shared/document-flow.types';
import { followDocuments } from '@app/documents/shared/follow-documents';
import type { SbpCreatedDocument, SbpDocument } from '../sbp.types';

/** How long a shop's bank takes to answer, in seconds. */
export const bindingWait = 10;

/**
 * Binds an account to a shop, changes that or ends it, and waits for what the other side says. Called where a component
 * is created: `readonly #binding = bindingOrders();` and then `await this.#binding.run({ request, create })`. Nothing comes
 * when the order was not given: the customer has been told, or has changed his mind.
 */
export function bindingOrders() {
  const flow = new DocumentFlow();
  const follow = followDocuments();
  return {
    busy: flow.busy,
    async run(order: DocumentOrder<SbpCreatedDocument>): Promise<FollowedDocuments<SbpDocument> | undefined> {
      const ordered = await flow.run(order);
      return ordered && follow<SbpDocument>(ordered, { seconds: bindingWait });
    },
  };
}
