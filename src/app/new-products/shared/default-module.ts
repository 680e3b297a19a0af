import { inject } from '@angular/core';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import type { DocumentOrder } from '@app/documents/shared/document-flow.types';

/**
 * The `confirmBy` of a document that the bank signs in its default module, whichever module keeps it. Called while a
 * screen is created.
 */
export function confirmInDefaultModule(): DocumentOrder['confirmBy'] {
  const confirm = inject(ConfirmService);
  return ({ id, docType }, options) => confirm.confirmDocument(id, docType, options);
}
