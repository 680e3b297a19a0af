import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { clearNullProps } from '@app/core/utils/values';
import type { DocumentOrder } from '@app/documents/shared/document-flow.types';
import type { AlertsService } from '@app/core/alerts/alerts.service';

/** An order of the kind "request/process": as long as it is not confirmed, a further tap changes it. */
export function requestOrder(
  form: object,
  send: (body: object) => Promise<CreatedDocument>,
  alerts: AlertsService,
): DocumentOrder {
  const request = { ...form };
  clearNullProps(request);
  return {
    request,
    edits: true,
    create: (earlier) => send(earlier ? { ...request, id: earlier.id } : request),
    tell: ({ error, step }) => alerts.showFailure(error, step === 'create' ? okCyrillicSmall : undefined),
  };
}
