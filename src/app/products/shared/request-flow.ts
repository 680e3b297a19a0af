import { inject } from '@angular/core';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { clearNullProps } from '@app/core/utils/values';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';

/**
 * Orders something of the kind "request/process". As long as that is not confirmed, a further tap changes the same
 * request; after a lost answer to the code it asks about it first.
 */
export class RequestFlow {
  readonly #alerts = inject(AlertsService);
  readonly #flow = new DocumentFlow();

  /** What was ordered when the answer to the code got lost. The bank may have carried it out. */
  #unanswered?: string;

  /** The id of the confirmed request; nothing when there is none, and the customer knows why. */
  async order(form: object, send: (body: object) => Promise<CreatedDocument>): Promise<string | undefined> {
    const body = { ...form };
    clearNullProps(body);
    const ordered = JSON.stringify(body);
    const document = await this.#flow.run({
      create: (earlier) => send(earlier ? { ...body, id: earlier.id } : body),
      resend: ordered === this.#unanswered ? 'confirm' : 'edit',
      tell: (text, _error, step) => {
        if (step === 'create') return this.#alerts.showInfoAlert(text, okCyrillicSmall);
        this.#unanswered = ordered;
        return this.#alerts.showErrorAlert(text);
      },
    });
    return document?.id;
  }
}
