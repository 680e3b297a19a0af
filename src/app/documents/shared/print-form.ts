import { inject } from '@angular/core';
import { untilLeft } from '@app/core/navigation/until-left';
import { AttachmentService } from '@app/core/utils/attachment.service';
import { DocumentService } from '@app/documents/document.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';

/**
 * Opens the print form of a document, or tells why not. Called where a component is created:
 * `readonly #print = printForm();` and then `this.#print(id, 'statement.pdf')`.
 */
export function printForm(): (id: string, fileName: string) => Promise<void> {
  const alerts = inject(AlertsService);
  const attachments = inject(AttachmentService);
  const documents = inject(DocumentService);
  const here = untilLeft();
  const loader = inject(LoaderControlService);
  return async (id, fileName) => {
    try {
      await attachments.extractAttachment(await here(loader.during(documents.getDocPdf(id))), fileName, 'pdf');
    } catch (error) {
      await alerts.showFailure(error);
    }
  };
}
